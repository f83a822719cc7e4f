namespace Duskroll.Engine.Interface.Painting;

/// <summary>A draw call of a canvas: <see cref="Count"/> indices from <see cref="First"/> on, textured from the page and clipped (scissor
/// rectangle). A batch with a guest draws that 3D object instead of triangles.</summary>
public readonly record struct PaintBatch(
    PaintPage? Page, PixelRect Clip, int First, int Count, ICanvasGuest? Guest = null, float Alpha = 1);
