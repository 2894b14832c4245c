#include "platform/drawing/CardRenderer.h"

namespace bingo {
namespace {

// Returns the blend mode for colours that are premultiplied by their alpha.
SDL_BlendMode Over() {
    constexpr auto Rest = SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, Rest, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                      Rest, SDL_BLENDOPERATION_ADD);
}

// True for a card emulated by the processor, which is slower than SoftwareRenderer.
bool IsImitation(const std::string& name) {
    return name.starts_with("llvmpipe") || name.starts_with("softpipe");
}

SDL_Color ToCard(Colour colour) {
    return {Uint8(colour.Red), Uint8(colour.Green), Uint8(colour.Blue), Uint8(colour.Alpha)};
}

}  // namespace

std::unique_ptr<CardRenderer> CardRenderer::MakeFor(SDL_Window* window) {
    for (const int samples : {4, 0}) {  // 4 samples smooth the edges of meshes, but not every card has them
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
        SDL_Renderer* const made =
            SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
        if (!made)
            continue;
        std::unique_ptr<CardRenderer> card(new CardRenderer({made, SDL_DestroyRenderer}));
        const Facts facts = card->Describe();
        const bool isUsable = SDL_getenv("SDL_RENDER_DRIVER") || !IsImitation(facts.Name);
        const bool fitsSheets = facts.MaxTextureSide >= Sheet::MaxSide + 2 * Sheet::Border;
        return isUsable && fitsSheets && SDL_SetRenderDrawBlendMode(made, Over()) == 0 ? std::move(card)
                                                                                       : nullptr;
    }
    return nullptr;
}

CardRenderer::Facts CardRenderer::Describe() const {
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(_renderer.get(), &info);
    Facts facts{.Name = info.name, .MaxTextureSide = info.max_texture_width};
    using GetString = const char* (*)(unsigned fact);
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    if (!getString || !facts.Name.starts_with("opengl"))
        return facts;
    const auto read = [&](unsigned fact) {
        const char* const text = getString(fact);
        return std::string(text ? text : "");
    };
    // GL_VENDOR, GL_RENDERER and GL_VERSION, without including OpenGL
    facts.Vendor = read(0x1F00);
    facts.Name = read(0x1F01);
    facts.Version = read(0x1F02);
    return facts;
}

Vector2 CardRenderer::Size() const {
    int width = 0;
    int height = 0;
    SDL_GetRendererOutputSize(_renderer.get(), &width, &height);
    return {float(width), float(height)};
}

void CardRenderer::Begin(Colour ground) {
    SDL_RenderSetClipRect(_renderer.get(), nullptr);
    SDL_SetRenderDrawColor(_renderer.get(), Uint8(ground.Red), Uint8(ground.Green), Uint8(ground.Blue), 255);
    SDL_RenderClear(_renderer.get());
}

void CardRenderer::SetClip(const SDL_Rect& area) {
    Flush();
    SDL_RenderSetClipRect(_renderer.get(), &area);
}

void CardRenderer::Draw(Sheet* sheet, const SDL_FRect& area, const Matrix& place, Colour tint) {
    Use(sheet);
    const auto add = [&](float x, float y) {
        const Vector2 there = place.Apply({x, y});
        Add({{there.X, there.Y}, ToCard(tint), {x, y}});
    };
    const float right = area.x + area.w;
    const float bottom = area.y + area.h;
    add(area.x, area.y);
    add(right, area.y);
    add(right, bottom);
    add(area.x, area.y);
    add(right, bottom);
    add(area.x, bottom);
}

void CardRenderer::DrawMesh(Sheet* sheet, std::span<const SDL_Vertex> corners) {
    Use(sheet);
    for (const SDL_Vertex& corner : corners)
        Add(corner);
}

void CardRenderer::End() {
    Flush();
    SDL_RenderPresent(_renderer.get());
}

void CardRenderer::Add(SDL_Vertex corner) {
    const auto scaled = [&](int channel) { return Uint8((channel * corner.color.a + 127) / 255); };
    corner.color = {scaled(corner.color.r), scaled(corner.color.g), scaled(corner.color.b), corner.color.a};
    corner.tex_coord = {corner.tex_coord.x * _share.X, corner.tex_coord.y * _share.Y};
    _corners.push_back(corner);
}

// Flushes only for another sheet, so that successive pictures from one sheet are drawn in a single call.
void CardRenderer::Use(Sheet* sheet) {
    if (sheet)
        Upload(*sheet);
    const std::shared_ptr<SDL_Texture> texture = sheet ? sheet->_texture : nullptr;
    if (texture == _texture)
        return;
    Flush();
    _texture = texture;
    _share =
        sheet ? Vector2{1 / float(sheet->Content().Width), 1 / float(sheet->Content().Height)} : Vector2();
}

void CardRenderer::Upload(Sheet& sheet) {
    const Pixels& content = sheet.Content();
    if (!sheet._texture) {
        // When a renderer ends, it destroys its textures itself.
        const auto destroy = [owner = std::weak_ptr(_renderer)](SDL_Texture* texture) {
            if (texture && !owner.expired())
                SDL_DestroyTexture(texture);
        };
        sheet._texture.reset(SDL_CreateTexture(_renderer.get(), SDL_PIXELFORMAT_ARGB8888,
                                               SDL_TEXTUREACCESS_STATIC, content.Width, content.Height),
                             destroy);
        SDL_SetTextureBlendMode(sheet._texture.get(), Over());
        SDL_SetTextureScaleMode(sheet._texture.get(), SDL_ScaleModeLinear);
    }
    if (SDL_RectEmpty(&sheet._changed))
        return;
    SDL_UpdateTexture(sheet._texture.get(), &sheet._changed, content.At(sheet._changed.x, sheet._changed.y),
                      content.Width * 4);
    sheet._changed = {};
}

void CardRenderer::Flush() {
    if (!_corners.empty())
        SDL_RenderGeometry(_renderer.get(), _texture.get(), _corners.data(), int(_corners.size()), nullptr,
                           0);
    _corners.clear();
}

}  // namespace bingo
