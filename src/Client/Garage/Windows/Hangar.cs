/*
 * Builds the dusk scene behind the menus and swaps its movable pieces. Build hangs the light, sky,
 * ground, halls and glow under Surroundings, then puts Surroundings, Place and the camera under
 * this component's own object. Tank, Companion and HasSnow each destroy the piece they replace, so
 * the scene owns the models handed to it. The main tank goes under Place, while the companion and
 * the snow go under Surroundings. HangarSnow reads Halls too, so a change there moves the
 * buildings and their roof snow together.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Garage.Windows;

/// <summary>The scene of the menus: the apron in front of the hangars at dusk, with the selected tank.</summary>
public sealed class Hangar : Component
{
    /// <summary>Position, width and height of the hangars in metres.</summary>
    internal static readonly (float X, float Z, float Width, float Height)[] Halls =
    [
        (-64, 118, 34, 9), (-27, 130, 26, 6.5f), (12, 140, 20, 5), (42, 126, 30, 8), (80, 112, 34, 10),
    ];

    private TankModel? _tank;
    private HangarSnow? _snow;

    /// <summary>Parent of the tank.</summary>
    public SceneObject Place { get; } = new("Tank's place") { LocalRotation = Maths.Euler(0, 72, 0) };

    /// <summary>Light, sky and distant objects.</summary>
    public SceneObject Surroundings { get; } = new("Surroundings");

    public Camera Camera { get; } = new()
    {
        FieldOfView = 30, KeepsWidth = true,
        Object = { Tag = Camera.MainTag, Position = new(0, 0.95f, -14.5f), LocalAngles = new(-4.4f, 0, 0) },
    };

    /// <summary>The displayed tank; setting it destroys the previous one.</summary>
    public TankModel? Tank
    {
        get => _tank;
        set
        {
            // The old model is destroyed before the new one is attached, so a caller must hand
            // over a fresh model or null, not the one already on show.
            _tank?.Object.Destroy();
            _tank = value;
            if (value == null)
                return;
            Place.AddChild(value.Object);
            // The shade is sized from this hull, so each tank gets its own: a hull 3 wide and 6
            // long gets a spot of 6.6 by 10.8.
            value.Object.AddChild(MakeShade(value.Design.Hull).Object);
            foreach (var exhaust in value.Exhausts)
                exhaust.Play();
        }
    }

    protected override void Build()
    {
        var concrete = new Material(Shader.Solid, "Concrete") { Color = new(0x28323C) };
        concrete.SetFloat("_Grain", 0.22f);
        concrete.SetFloat("_RimIntensity", 0);
        var steel = new Material(Shader.Solid, "Hangar steel") { Color = new(0x3A4148) };
        steel.SetFloat("_RimIntensity", 0.1f);
        // The flat spot lies at 0.02, just above the apron's top at 0, so that the two surfaces
        // don't coincide. The glow is turned by 90 degrees to stand upright at z 60, between the
        // tank and the halls.
        Component[] surroundings =
        [
            new Light { Color = new(0xFFD0A0), Intensity = 1.4f, ShadowDistance = 30, Object = { Rotation = Maths.Euler(24, 52, 0) } },
            new Sky
            {
                Zenith = new(0x111827), Dusk = new(0x3A3348), Horizon = new(0xE8893F), Ground = new(0x2A3036),
                Ambient = new(0x5C7094), Steepness = 2, HazeDistance = 170,
            },
            new MeshRenderer(MakeApron(), concrete) { CastsShadow = false },
            new MeshRenderer(MakeBuildings(), steel),
            new Decal
            {
                Size = new(24, 1, 22), Material = MakeSpot(Shader.Overlay, new(0xF2A33A, 0.1f)), Object = { Position = new(0, 0.02f, 0) },
            },
            new Decal
            {
                Size = new(110, 1, 44), Material = MakeSpot(Shader.Glow, new(0xF2A33A, 0.5f)),
                Object = { Position = new(0, 7, 60), LocalAngles = new(-90, 0, 0) },
            },
        ];
        foreach (var thing in surroundings)
            Surroundings.AddChild(thing.Object);
        Object.AddChild(Surroundings);
        Object.AddChild(Place);
        Object.AddChild(Camera.Object);
    }

    public bool HasSnow
    {
        get => _snow != null;
        set
        {
            // Setting the same value again keeps the existing snow instead of rebuilding its mesh
            // and restarting the flakes.
            if (value == HasSnow)
                return;
            _snow?.Object.Destroy();
            _snow = value ? new HangarSnow() : null;
            if (_snow != null)
                Surroundings.AddChild(_snow.Object);
        }
    }

    /// <summary>A second tank that is always behind the first one, as seen by the camera; setting it destroys the previous one.</summary>
    public TankModel? Companion
    {
        get;
        set
        {
            field?.Object.Destroy();
            field = value;
            if (value == null)
                return;
            // Hung under Surroundings, the companion keeps its place when Place is turned. It
            // stands 25.5 from the camera along z, against 14.5 for the main tank, and gets
            // neither a shade nor running exhausts.
            Surroundings.AddChild(value.Object);
            value.Object.LocalPosition = new(4.4f, 0, 11);
            value.Object.LocalAngles = new(0, 118, 0);
        }
    }

    /// <summary>Soft shadow below a tank, which moves with it.</summary>
    private static Decal MakeShade(TankDesign.HullDesign hull) => new()
    {
        Size = new(hull.Width * 2.2f, 1, hull.Length * 1.8f), Material = MakeSpot(Shader.Overlay, new(0x000000, 0.6f)),
        Object = { LocalPosition = new(0, 0.03f, 0) },
    };

    private static Mesh MakeApron()
    {
        // The box is centred at -0.5 and 1 high, so its top is the scene's ground level, 0. It
        // reaches from z -60, behind the camera, to z 540, beyond the halls.
        var apron = new MeshBuilder { Bevel = 0, Color = Color.White };
        apron.At(0, -0.5f, 240).Box(900, 1, 600);
        return apron.ToMesh("Apron");
    }

    /// <summary>Dark silhouettes of the distant hangars.</summary>
    private static Mesh MakeBuildings()
    {
        var halls = new MeshBuilder { Bevel = 0 };
        foreach (var (x, z, width, height) in Halls)
        {
            // The profile is a gable 24 across, with walls up to 70% of the height and the ridge
            // in the middle. The first hall, 9 high, has its eaves at 6.3. HangarSnow repeats
            // these proportions, so both must change together.
            halls.Add(Solid.Extrude([new(-12, 0), new(-12, height * 0.7f), new(0, height), new(12, height * 0.7f), new(12, 0)], width)
                .Moved(Matrix4x4.CreateTranslation(x, 0, z)));
        }
        // Each mast is centred at half its height, so that it stands on the ground, and carries a
        // crossbar at its top.
        halls.At(-46, 9, 112).Box(0.5f, 18, 0.5f).At(-46, 18, 112).Box(5, 0.9f, 0.7f);
        halls.At(60, 10, 118).Box(0.5f, 20, 0.5f).At(60, 20, 118).Box(5, 0.9f, 0.7f);
        return halls.ToMesh("Hangars");
    }

    /// <summary>Material of a soft spot of light or shadow.</summary>
    internal static Material MakeSpot(Shader shader, Color color)
    {
        // A new material for each call lets the spots differ in shader, colour and strength while
        // they share one texture.
        var spot = new Material(shader, "Spot") { Color = color };
        spot.SetTexture("_MainTex", Textures.Spot);
        return spot;
    }
}
