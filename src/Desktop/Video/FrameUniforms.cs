using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Uploads the uniform block that all shaders share.</summary>
internal sealed unsafe class FrameUniforms : IDisposable
{
    /// <summary>Converts the engine's depth range of 0 to 1 to OpenGL's of -1 to 1.</summary>
    public static readonly Matrix4x4 FullDepth = Matrix4x4.CreateScale(1, 1, 2) with { M43 = -1 };

    private readonly GL _gl;
    private readonly uint _buffer;

    public FrameUniforms(GL gl)
    {
        _gl = gl;
        _buffer = gl.GenBuffer();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, _buffer);
    }

    public void Set(in FrameBlock block)
    {
        _gl.BindBuffer(BufferTargetARB.UniformBuffer, _buffer);
        fixed (FrameBlock* data = &block)
            _gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameBlock), data, BufferUsageARB.StreamDraw);
    }

    public void Dispose() => _gl.DeleteBuffer(_buffer);
}
