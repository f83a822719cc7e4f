namespace Duskroll.Engine.Interface.Painting;

/// <summary>One draw call of a canvas: <see cref="Count"/> indices from <see cref="First"/> on, three a triangle, textured from
/// the page and cut to the clip (a scissor rectangle). A batch with a guest draws no triangles but that one thing.</summary>
public readonly record struct PaintBatch(PaintPage? Page, PixelRect Clip, int First, int Count, ICanvasGuest? Guest =
    null, float Alpha = 1);
