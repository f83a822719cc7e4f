/*
 * Builds an OpenGL program from two embedded shader files: the constructor compiles both, links
 * them, and ties the samplers and the Frame block to fixed slots. Callers can therefore bind a
 * texture to UnitOf its name without asking each program. Switches become #define lines, so a file
 * can yield several variants. A failure to compile or link throws with the driver's log.
 */
using System.Text;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>A compiled vertex and fragment shader, with preprocessor switches.</summary>
internal sealed class ShaderProgram : IDisposable
{
    // Texture units of the samplers, the same in every program.
    private static readonly string[] _maps = ["mainMap", "patternMap", "decalMap", "noise", "shadowMap", "former", "grain"];
    /// <summary>
    /// A name's position is its unit: mainMap 0, former 5. Must stay below _maps, since static
    /// fields are initialised in the order of the text.
    /// </summary>
    private static readonly Dictionary<string, int> _units = _maps.Select((name, unit) => (name, unit))
        .ToDictionary(m => m.name, m => m.unit);

    private readonly GL _gl;
    private readonly uint _id;

    public ShaderProgram(GL gl, string vertex, string fragment, params ReadOnlySpan<string> switches)
    {
        _gl = gl;
        _id = gl.CreateProgram();
        var parts = new[] { Compile(ShaderType.VertexShader, vertex, switches), Compile(ShaderType.FragmentShader, fragment, switches) };
        foreach (var part in parts)
            gl.AttachShader(_id, part);
        gl.LinkProgram(_id);
        if (gl.GetProgram(_id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"{vertex} and {fragment} don't fit: {gl.GetProgramInfoLog(_id)}");
        // Attached shaders are only marked for deletion here; they go with the program.
        foreach (var part in parts)
            gl.DeleteShader(part);
        var block = gl.GetUniformBlockIndex(_id, "Frame");
        // The maximum value is OpenGL's answer for a block that the program doesn't have.
        if (block != uint.MaxValue)
            gl.UniformBlockBinding(_id, block, 0);
        // Uniform1 acts on the program in use. Samplers that a shader lacks have location -1,
        // which OpenGL ignores.
        Use();
        foreach (var (name, unit) in _units)
            gl.Uniform1(gl.GetUniformLocation(_id, name), unit);
        gl.Uniform1(gl.GetUniformLocation(_id, "page"), 0);
        gl.Uniform1(gl.GetUniformLocation(_id, "picture"), 0);
        Surface = Find("surface");
    }

    /// <summary>Location of the material's values.</summary>
    public int Surface { get; }

    public static int UnitOf(string map) => _units[map];

    public int Find(string uniform) => _gl.GetUniformLocation(_id, uniform);

    public void Use() => _gl.UseProgram(_id);

    public void Dispose() => _gl.DeleteProgram(_id);

    private uint Compile(ShaderType type, string file, ReadOnlySpan<string> switches)
    {
        // The version has to come first, and the switches before the code that tests them.
        var source = new StringBuilder("#version 330 core\n");
        foreach (var name in switches)
            source.Append("#define ").Append(name).Append('\n');
        // Restarts the line count, so that errors in the file are reported with its own line
        // numbers.
        source.Append(Read("frame.glsl")).Append("\n#line 1\n").Append(Read(file));
        var id = _gl.CreateShader(type);
        _gl.ShaderSource(id, source.ToString());
        _gl.CompileShader(id);
        if (_gl.GetShader(id, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"{file} with {string.Join(' ', switches!)}: {_gl.GetShaderInfoLog(id)}");
        return id;
    }

    private static string Read(string file)
    {
        // The resource's name has to equal the file name exactly, including case.
        using var stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream(file)
            ?? throw new InvalidOperationException($"There is no shader {file}");
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }
}
