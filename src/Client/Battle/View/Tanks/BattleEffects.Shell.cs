/*
 * Builds the model of a shell in flight, with two ribbons behind it. The mesh is shared by the
 * shells, whereas the material, the ribbons and the scene objects are new for each call. Both
 * ribbons sit on child objects near the rear end, so they follow the shell when the caller moves
 * it.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Battle.View.Tanks;

// The shell that the kill camera shows.
public static partial class BattleEffects
{
    private static readonly Material _vapour = Make(Shader.Clear, Textures.Band);
    private static readonly Material _tracerTrail = Make(Shader.Glow, Textures.Band);
    /// <summary>
    /// MakeShell is passed as the function that fills the mesh; it needs no other static field, so
    /// the order of initialisation doesn't matter.
    /// </summary>
    private static readonly Mesh _shell = new("Shell", MakeShell);

    /// <summary>Creates an enlarged shell that points along z, with an air trail.</summary>
    public static SceneObject MakeFlyingShell()
    {
        var steel = new Material(Shader.Solid, "Shell");
        steel.SetFloat("_Gloss", 0.7f);
        steel.SetFloat("_RimIntensity", 0.8f);
        var tail = new SceneObject("Tail") { LocalPosition = new(0, 0, -0.4f) };
        tail.Add(new RibbonRenderer
        {
            Width = 0.3f, EndWidth = 0.8f, Lifetime = 0.1f, Spacing = 0.3f, Color = new(0xF4F2EC, 0.75f), EndColor = new(0xE8ECEE, 0.1f),
            Material = _vapour,
        });
        // The tracer lives half as long as the air trail, so at the same speed its ribbon is half
        // as long.
        var tracer = new SceneObject("Tracer") { LocalPosition = new(0, 0, -0.42f) };
        tracer.Add(new RibbonRenderer
        {
            Width = 0.5f, EndWidth = 0.1f, Lifetime = 0.05f, Spacing = 0.15f, Color = _flame, EndColor = _ember.Fade(0),
            Material = _tracerTrail,
        });
        var shell = new SceneObject("Flying shell");
        shell.Add(new MeshRenderer(_shell, steel));
        shell.AddChild(tail);
        shell.AddChild(tracer);
        return shell;
    }

    /// <summary>
    /// Points are radius and position along the axis. A new colour needs a new section, and each
    /// section starts at the last point of the one before, so that no gap opens. Radius zero at
    /// -0.44 and 0.5 closes both ends.
    /// </summary>
    private static void MakeShell(Mesh mesh) => new MeshBuilder { Bevel = 0 }
        .Paint(new(0xFFB050)).Lathe([new(0, -0.44f), new(0.1f, -0.43f), new(0.11f, -0.4f)], 16)
        .Paint(new(0x4C545C)).Lathe([new(0.11f, -0.4f), new(0.15f, -0.34f), new(0.15f, -0.26f)], 16)
        .Paint(new(0xB8763A)).Lathe([new(0.15f, -0.26f), new(0.162f, -0.25f), new(0.162f, -0.17f), new(0.15f, -0.16f)], 16)
        .Paint(new(0x5E666E)).Lathe([new(0.15f, -0.16f), new(0.15f, 0.08f), new(0.138f, 0.22f), new(0.1f, 0.36f)], 16)
        .Paint(new(0xC9CED2)).Lathe([new(0.1f, 0.36f), new(0.055f, 0.45f), new(0, 0.5f)], 16)
        .Fill(mesh);
}
