#include "platform/Template.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

#include "foundation/Convert.h"

namespace bingo {

// An element of the XML. The objects that are built from it share it, so that they can be cloned when their
// template is gone.
struct TemplateElement {
    std::string Place;  // file, line and tag, for messages
    std::string Tag;
    std::vector<std::string> Components;
    std::map<std::string, std::string> Values;  // by the name of the field
    std::vector<std::shared_ptr<const TemplateElement>> Children;
    bool IsActive = true;
    bool IsRoot = false;
};

namespace {

using ElementPtr = std::shared_ptr<const TemplateElement>;

// Turns the XML of one file into elements.
class Reader {
  public:
    Reader(const std::string& file, std::string_view xml) : _file(file), _xml(xml) {}

    std::shared_ptr<TemplateElement> ReadElement(pugi::xml_node node) const {
        auto element = std::make_shared<TemplateElement>();
        element->Place = PlaceAt(node.offset_debug()) + ", <" + node.name() + ">";
        element->Tag = node.name();
        element->IsActive = node.attribute("Active").as_bool(true);

        if (element->Tag != "Object")
            element->Components.push_back(element->Tag);
        std::istringstream names(node.attribute("With").value());
        for (std::string name; names >> name;)
            element->Components.push_back(name);

        for (const pugi::xml_attribute attribute : node.attributes())
            element->Values[attribute.name()] = attribute.value();
        element->Values.erase("Active");
        element->Values.erase("With");

        for (const pugi::xml_node child : node.children())
            element->Children.push_back(ReadElement(child));
        return element;
    }

    std::string PlaceAt(std::ptrdiff_t offset) const {
        const auto line = 1 + std::count(_xml.begin(), _xml.begin() + offset, '\n');
        return _file + ", line " + std::to_string(line);
    }

  private:
    const std::string& _file;
    std::string_view _xml;
};

// Turns elements into objects.
class Builder {
  public:
    void Build(SceneObject& object, const ElementPtr& element) {
        object.Origin = element;
        object.Name = element->Tag;

        std::vector<Part> parts{{&object, &TypeOf<SceneObject>()}};
        for (const std::string& name : element->Components)
            AddComponent(object, name, parts);
        for (const auto& [name, text] : element->Values)
            SetField(object, name, text, parts);

        for (const ElementPtr& childElement : element->Children) {
            SceneObject& child = object.AddChild("");
            Build(child, childElement);
            child.SetActive(childElement->IsActive);
        }

        for (const Part& part : parts)
            for (const MemberEntry& field : part.Fields->Fields)
                if (field.ValueType().Kind == Kind::Reference)
                    _references.push_back({&object, &field, field.In(part.Address)});
    }

    // Once every object is there.
    void BindReferences() {
        for (const Reference& reference : _references) {
            const std::string& member = reference.Member->Name;
            const auto& values = reference.Object->Origin->Values;
            const auto named = values.find(member);
            if (named == values.end())
                Bind(reference, reference.Object->FindDescendant(member));
            else if (!named->second.empty() && !BindNearest(reference, named->second))
                ReportMistake(*reference.Object, member + " can't be \"" + named->second + "\"");
        }
    }

  private:
    // What attributes can set: the object itself or one of its components.
    struct Part {
        void* Address;
        const TypeEntry* Fields;
    };
    // One to be bound.
    struct Reference {
        SceneObject* Object;
        const MemberEntry* Member;
        void* Value;
    };

    void AddComponent(SceneObject& object, const std::string& name, std::vector<Part>& parts) {
        const auto found = Component::Classes().find(name);
        if (found == Component::Classes().end())
            return ReportMistake(object, "there is no component " + name);
        Component& component = object.Add(found->second.Make(), found->second.Fields());
        parts.push_back({dynamic_cast<void*>(&component), &component.Fields()});
    }

    void SetField(SceneObject& object, const std::string& name, const std::string& text,
                  const std::vector<Part>& parts) {
        for (const Part& part : parts) {
            const MemberEntry* field = part.Fields->Find(name);
            if (!field)
                continue;
            if (!Assign(object, field->ValueType(), field->In(part.Address), text))
                ReportMistake(object, name + " can't be \"" + text + "\"");
            return;
        }
        ReportMistake(object, "no component takes " + name + "=\"" + text + "\"");
    }

    bool Assign(SceneObject& object, const TypeEntry& type, void* value, const std::string& text) {
        if (type.Kind == Kind::Reference)
            return true;  // see BindReferences
        if (type.Kind != Kind::Event)
            return FromText(type, value, text);
        const auto operation = object.FindOperation(text);
        if (operation)
            static_cast<Event<>*>(value)->Add(*operation);
        return operation.has_value();
    }

    static bool Bind(const Reference& reference, SceneObject* target) {
        return target && reference.Member->ValueType().Bind(reference.Value, *target);
    }

    // Looks among the descendants first, then outward up to the template's root.
    static bool BindNearest(const Reference& reference, const std::string& name) {
        for (SceneObject* scope = reference.Object; scope; scope = scope->Parent()) {
            if (Bind(reference, scope->FindDescendant(name)))
                return true;
            if (scope->Name == name && Bind(reference, scope))
                return true;
            if (scope->Origin && scope->Origin->IsRoot)
                break;
        }
        return false;
    }

    void ReportMistake(const SceneObject& object, const std::string& what) {
        LogWarning(object.Origin->Place + ": " + what);
    }

    std::vector<Reference> _references;
};

SceneObject& Instantiate(const ElementPtr& element, SceneObject& parent) {
    SceneObject& object = parent.AddChild("");
    object.SetActive(false);  // nothing runs before all is built
    Builder builder;
    builder.Build(object, element);
    builder.BindReferences();
    object.SetActive(element->IsActive);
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
    root->IsRoot = true;
    _root = root;
}

SceneObject& Template::Instantiate(SceneObject& parent) const {
    return bingo::Instantiate(_root, parent);
}

SceneObject& SceneObject::CloneInto(SceneObject& parent) const {
    if (!Origin)
        throw std::logic_error(Name + " was made by code: only what a template describes can be cloned");
    return Instantiate(Origin, parent);
}

}  // namespace bingo
