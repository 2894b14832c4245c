#include "platform/scene/Template.h"

#include <fmt/format.h>

#include <algorithm>
#include <pugixml.hpp>
#include <set>
#include <stdexcept>
#include <utility>

#include "foundation/fields/Convert.h"
#include "foundation/text/StringTools.h"

namespace bingo {

using ElementPtr = std::shared_ptr<const TemplateElement>;

// An element of the XML. Objects built from it share it, so they can be cloned after their template is gone.
// But <Use> looks its template up again for each clone.
struct TemplateElement {
    // An attribute's text or a component's name, with its file and line, since <Use> merges several files.
    struct Attribute {
        std::string Text;
        std::shared_ptr<const std::string> Place;
    };
    std::string Tag;
    std::shared_ptr<const std::string> Place;  // file, line and tag, for messages
    std::vector<Attribute> Components;
    std::map<std::string, Attribute, std::less<>> Attributes;
    std::vector<ElementPtr> Children;
    std::string Used;  // the template that <Use> inserts
    bool IsRoot = false;

    static ElementPtr RootOf(const Template& source) { return source._root; }
};

namespace {

Template::Library FindTemplate;

// Limits far above what any screen needs, and far below what would exhaust the stack or the memory.
constexpr int DeepestObject = 100;
constexpr int MaxObjects = 10'000;

std::string TooDeep() {
    return fmt::format("objects more than {} deep are left out", DeepestObject);
}

void Report(const std::string& place, const std::string& what) {
    LogWarning(place + ": " + what);
}

// Turns the XML of one file into elements.
class Reader {
  public:
    Reader(const std::string& file, std::string_view xml) : _file(file), _xml(xml) {}

    std::shared_ptr<TemplateElement> ReadElement(pugi::xml_node node, int depth = 1) const {
        auto element = std::make_shared<TemplateElement>();
        element->Tag = node.name();
        element->Place =
            std::make_shared<const std::string>(PlaceAt(node.offset_debug()) + ", <" + element->Tag + ">");
        for (const pugi::xml_attribute attribute : node.attributes())
            if (!element->Attributes.try_emplace(attribute.name(), attribute.value(), element->Place).second)
                Report(*element->Place, fmt::format("duplicate {0}; {0}=\"{1}\" is ignored", attribute.name(),
                                                    attribute.value()));

        if (element->Tag == "Use") {
            element->Used = Take(*element, "Template");
            if (element->Used.empty())
                Report(*element->Place, "the attribute Template is missing");
        } else if (element->Tag != "Object") {
            element->Components.push_back({element->Tag, element->Place});
        }
        const std::string with = Take(*element, "With");
        for (const std::string_view name : Split(with, ' '))
            if (!name.empty())
                element->Components.push_back({std::string(name), element->Place});

        if (depth == DeepestObject && node.first_child()) {
            Report(*element->Place, TooDeep());
            return element;
        }
        for (const pugi::xml_node child : node.children())
            if (child.type() == pugi::node_element)
                element->Children.push_back(ReadElement(child, depth + 1));
            else
                Report(PlaceAt(child.offset_debug()), "text belongs in attributes");
        return element;
    }

    std::string PlaceAt(std::ptrdiff_t offset) const {
        const auto line = 1 + std::ranges::count(_xml.substr(0, std::size_t(offset)), '\n');
        return _file + ", line " + std::to_string(line);
    }

  private:
    static std::string Take(TemplateElement& element, std::string_view attribute) {
        const auto found = element.Attributes.find(attribute);
        if (found == element.Attributes.end())
            return {};
        const std::string text = found->second.Text;
        element.Attributes.erase(found);
        return text;
    }

    const std::string& _file;
    std::string_view _xml;
};

std::string Expected(const TypeEntry& type) {
    switch (type.Kind) {
        case PrimitiveType::Bool:
            return ", only true or false";
        case PrimitiveType::Int32:
        case PrimitiveType::Int64:
            return ", only a whole number";
        case PrimitiveType::Float:
        case PrimitiveType::Double:
            return ", only a number";
        case PrimitiveType::Enum: {
            std::string names;
            for (const auto& [name, value] : type.Names)
                names += (names.empty() ? ", only " : " ") + name;
            return names;
        }
        default:
            return {};
    }
}

// Turns elements into objects.
class Builder {
  public:
    // Builds an object from an element. Returns whether it should be active, which the caller must pass to
    // SetActive.
    bool Build(SceneObject& object, const ElementPtr& described) {
        const ElementPtr element = Resolve(described);
        object.Origin = described;
        object.Name = element->Tag;
        for (const auto& [name, place] : element->Components) {
            const auto& classes = ReflectionCache::FindDerivedTypes<Component>();
            const auto found = classes.find(name);
            if (found == classes.end())
                Report(*place, "there is no component " + name);
            else
                object.Add(found->second.Make(), found->second.Fields());
        }

        const std::vector<Part> parts = PartsOf(object);
        _nesting += !described->Used.empty();
        AddChildren(object, *element, parts);
        _nesting -= !described->Used.empty();
        for (const Part& part : parts)
            AddReferences(object, part);
        bool isActive = true;
        for (const auto& [name, attribute] : element->Attributes)
            if (name == "Active")
                Assign(object, "Active", TypeOf<bool>(), &isActive, attribute);
            else if (!SetField(object, name, attribute, parts))
                Report(*attribute.Place, "no component takes " + name + "=\"" + attribute.Text + '"');
        return isActive;
    }

    // Binds all Refs. Call this once all objects are built.
    void BindReferences() {
        for (const Reference& reference : _references) {
            const std::string& member = reference.Member->Name;
            if (!reference.Target)
                Bind(reference, reference.Scope->FindDescendant(member));
            else if (!reference.Target->Text.empty() && !BindNearest(reference))
                Report(*reference.Target->Place, member + " can't be \"" + reference.Target->Text + '"');
        }
    }

  private:
    using Attribute = TemplateElement::Attribute;
    static constexpr std::size_t UsualNesting = 30;  // of templates within templates; deeper may be endless

    // Something with fields that attributes can set: an object, a component, or a record in one.
    struct Part {
        void* Address;
        const TypeEntry* Fields;
    };
    // A Ref to be bound.
    struct Reference {
        SceneObject* Scope;  // where the search for the target begins
        const MemberEntry* Member;
        void* Value;
        std::optional<Attribute> Target = {};
    };

    // Returns the element, or for <Use> the root of the used template with the changes merged in.
    ElementPtr Resolve(const ElementPtr& element) {
        std::vector<ElementPtr> uses;
        ElementPtr base = element;
        while (!base->Used.empty()) {
            uses.push_back(base);
            const auto used = FindTemplate ? FindTemplate(base->Used) : nullptr;
            if (!used)
                Report(*base->Place, "there is no template " + base->Used);
            else if (uses.size() + _nesting > UsualNesting && UsesItself(*used, base->Used) &&
                     _endless.insert(base->Used).second)
                Report(*base->Place, "a template can't use itself: " + base->Used);
            if (!used || _endless.contains(base->Used)) {
                return std::make_shared<TemplateElement>(
                    TemplateElement{.Tag = element->Tag, .Place = element->Place});
            }
            base = TemplateElement::RootOf(*used);
        }
        if (uses.empty())
            return element;

        const auto merged = std::make_shared<TemplateElement>(*base);
        for (auto use = uses.rbegin(); use != uses.rend(); ++use) {
            merged->Components.insert(merged->Components.end(), (*use)->Components.begin(),
                                      (*use)->Components.end());
            merged->Children.insert(merged->Children.end(), (*use)->Children.begin(), (*use)->Children.end());
            for (const auto& [name, attribute] : (*use)->Attributes)
                merged->Attributes[name] = attribute;
        }
        return merged;
    }

    static bool UsesItself(const Template& source, const std::string& name) {
        std::set<std::string> names;
        CollectUses(*TemplateElement::RootOf(source), names);
        return names.contains(name);
    }

    // Adds the names of all templates that the element uses, even through others.
    static void CollectUses(const TemplateElement& element, std::set<std::string>& names) {
        if (!element.Used.empty() && names.insert(element.Used).second)
            if (const auto used = FindTemplate(element.Used))
                CollectUses(*TemplateElement::RootOf(*used), names);
        for (const ElementPtr& child : element.Children)
            CollectUses(*child, names);
    }

    static std::vector<Part> PartsOf(SceneObject& object) {
        std::vector<Part> parts{{&object, &TypeOf<SceneObject>()}};
        for (auto& component : object.Components())
            parts.push_back({dynamic_cast<void*>(component.get()), &component->Fields()});
        return parts;
    }

    // Adds an object for each child element, except for items of a list: <Clip> belongs to the field Clips.
    void AddChildren(SceneObject& object, const TemplateElement& element, const std::vector<Part>& parts) {
        std::vector<ElementPtr> others = element.Children;
        for (const Part& part : parts)
            for (const MemberEntry& member : part.Fields->Fields) {
                const TypeEntry& type = member.ValueType();
                if (type.Kind != PrimitiveType::List ||
                    type.Elements->ElementType().Kind != PrimitiveType::Record)
                    continue;
                const auto items = std::ranges::stable_partition(
                    others, [&](const ElementPtr& child) { return child->Tag + 's' != member.Name; });
                if (items.empty())
                    continue;
                FillList(object, type, member.In(part.Address), {items.begin(), items.end()});
                others.erase(items.begin(), items.end());
            }
        for (const ElementPtr& childElement : others) {
            if (!IsWithinLimits(*childElement))
                return;
            SceneObject& child = object.AddChild("");
            ++_objectCount;
            ++_depth;
            child.SetActive(Build(child, childElement));
            --_depth;
        }
    }

    // Returns whether one more object may be built. Nested templates multiply their objects and add up their
    // depths.
    bool IsWithinLimits(const TemplateElement& element) {
        const bool isFull = _objectCount >= MaxObjects;
        if (!isFull && _depth < DeepestObject)
            return true;
        if (!std::exchange(_hasLeftOut, true))
            Report(*element.Place, isFull
                                       ? fmt::format("more than {} objects: the rest is left out", MaxObjects)
                                       : TooDeep());
        return false;
    }

    void FillList(SceneObject& object, const TypeEntry& type, void* list,
                  const std::vector<ElementPtr>& items) {
        for (std::size_t i = 0; i < items.size(); ++i)
            type.Elements->Add(list, {});

        // All items exist now, so their addresses no longer change.
        auto item = items.begin();
        type.Elements->Visit(list, [&](const void*, const void* address) {
            const Part part{const_cast<void*>(address), &type.Elements->ElementType()};
            AddChildren(object, **item, {part});
            AddReferences(object, part);
            for (const auto& [name, attribute] : (*item)->Attributes)
                if (!SetField(object, name, attribute, {part}))
                    Report(*attribute.Place, "it has no field for " + name + "=\"" + attribute.Text + '"');
            ++item;
        });
    }

    void AddReferences(SceneObject& object, const Part& part) {
        for (const MemberEntry& member : part.Fields->Fields) {
            const TypeEntry& type = member.ValueType();
            if (type.Kind == PrimitiveType::Reference)
                _references.push_back({&object, &member, member.In(part.Address)});
            else if (type.Kind == PrimitiveType::Record)
                AddReferences(object, {member.In(part.Address), &type});
        }
    }

    // Sets a field: "Alpha", "Tint.Alpha", "TweenAlpha.From" of a component, "Icon.Image" of an object below.
    bool SetField(SceneObject& object, std::string_view name, const Attribute& attribute,
                  const std::vector<Part>& parts) {
        const auto dot = std::min(name.find('.'), name.size());
        const std::string_view owner = name.substr(0, dot);
        const std::string_view field = name.substr(std::min(dot + 1, name.size()));
        for (const Part& part : parts) {
            const MemberEntry* member = part.Fields->Find(owner);
            if (!member || (!field.empty() && member->ValueType().Kind == PrimitiveType::Reference))
                continue;  // a Ref has no fields of its own: the path leads to the object of that name
            if (!field.empty())
                return SetField(object, field, attribute, {{member->In(part.Address), &member->ValueType()}});
            Assign(object, member->Name, member->ValueType(), member->In(part.Address), attribute);
            return true;
        }
        if (field.empty())
            return false;

        const auto& classes = ReflectionCache::FindDerivedTypes<Component>();
        const auto type = classes.find(owner);
        for (const Part& part : parts)
            if (type != classes.end() && part.Fields == &type->second.Fields())
                return SetField(object, field, attribute, {part});
        SceneObject* const below = object.FindDescendant(owner);
        return below && SetField(*below, field, attribute, PartsOf(*below));
    }

    void Assign(SceneObject& object, const std::string& name, const TypeEntry& type, void* value,
                const Attribute& attribute) {
        if (type.Kind == PrimitiveType::Reference) {
            std::ranges::find(_references, value, &Reference::Value)->Target = attribute;
            return;
        }
        if (type.Kind == PrimitiveType::Event) {
            if (const auto operation = object.FindOperation(attribute.Text)) {
                *static_cast<Event<>*>(value) = {};
                static_cast<Event<>*>(value)->Add(*operation);
                return;
            }
        } else if (type.Kind == PrimitiveType::List) {
            if (FillList(type, value, attribute.Text))
                return;
        } else if (FromText(type, value, attribute.Text)) {
            return;
        }
        Report(*attribute.Place, name + " can't be \"" + attribute.Text + '"' + Expected(type));
    }

    // Fills a list from a text such as "a, b, c".
    static bool FillList(const TypeEntry& type, void* list, std::string_view text) {
        type.Elements->Clear(list, false);
        for (const std::string_view item : Split(text, ','))
            if (!FromText(type.Elements->ElementType(), type.Elements->Add(list, {}), Trim(item)))
                return false;
        return true;
    }

    static bool Bind(const Reference& reference, SceneObject* target) {
        return target && reference.Member->ValueType().Bind(reference.Value, *target);
    }

    // Searches for the target among the descendants, then outwards up to the root of the outermost template.
    static bool BindNearest(const Reference& reference) {
        const std::string& name = reference.Target->Text;
        for (SceneObject* scope = reference.Scope; scope; scope = scope->Parent()) {
            if (Bind(reference, scope->FindDescendant(name)))
                return true;
            if (scope->Name == name && Bind(reference, scope))
                return true;
            if (scope->Origin && scope->Origin->IsRoot)
                break;
        }
        return false;
    }

    std::vector<Reference> _references;
    std::size_t _nesting = 0;
    int _objectCount = 1;
    int _depth = 1;
    bool _hasLeftOut = false;
    // Templates that use themselves. They are no longer inserted, since each round could double the objects.
    std::set<std::string> _endless;
};

SceneObject& Instantiate(const ElementPtr& element, SceneObject& parent) {
    ++SceneObject::CountClone;
    SceneObject& object = parent.AddChild("");
    object.SetActive(false);  // nothing runs before everything is built
    Builder builder;
    const bool isActive = builder.Build(object, element);
    builder.BindReferences();
    object.SetActive(isActive);
    return object;
}

}  // namespace

Template::Template(const std::string& file, std::string_view xml) {
    const Reader reader(file, xml);
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
    if (!result)
        throw std::runtime_error(reader.PlaceAt(result.offset) + ": " + result.description());
    const auto root = reader.ReadElement(document.document_element());
    if (const pugi::xml_node second = document.document_element().next_sibling())
        Report(reader.PlaceAt(second.offset_debug()),
               fmt::format("<{}> is a second root, and is left out", second.name()));
    root->IsRoot = true;
    _root = root;
}

SceneObject& Template::Instantiate(SceneObject& parent) const {
    return bingo::Instantiate(_root, parent);
}

void Template::SetLibrary(Library library) {
    FindTemplate = std::move(library);
}

SceneObject& SceneObject::CloneInto(SceneObject& parent) const {
    if (!Origin)
        throw std::logic_error(Name + " was made by code: only what a template describes can be cloned");
    return Instantiate(Origin, parent);
}

}  // namespace bingo
