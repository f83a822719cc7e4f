/*
 * Holds 368 bytes that FrameUniforms copies unchanged to the GPU; as it has only 64-byte matrices
 * and 16-byte vectors, no padding is needed and the order of fields must match the shaders' block.
 */
using System.Runtime.InteropServices;

namespace Duskroll.Desktop.Video;

/// <summary>Uniform block that all shaders share, with the layout of frame.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameBlock
{
    public Matrix4x4 ToScreen;
    public Matrix4x4 FromScreen;
    public Matrix4x4 ToShadow;
    public Vector4 Eye;
    public Vector4 SunWay;
    public Vector4 Sun;
    public Vector4 Ambient;
    public Vector4 Bounce;
    public Vector4 Zenith;
    public Vector4 Dusk;
    public Vector4 Horizon;
    public Vector4 Ground;
    public Vector4 Subject;
    public Vector4 Haze;
}
