using Duskroll.Battle.View.Tanks;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Draws the materials of cloaks and shields once, without a visible pixel, while the loading screen still covers the battle.
/// The graphics driver compiles shaders at their first use; without a graphics card, that would hold up a fight.</summary>
internal sealed class ShaderWarmUp(Camera camera) : Component
{
    /// <summary>A triangle without area.</summary>
    private static readonly Mesh _line = new("Line") { Vertices = [-Vector3.UnitX, default, Vector3.UnitX], Triangles = [0, 1, 2] };

    /// <summary>Runs after the camera was moved.</summary>
    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Screen;

    /// <summary>Begins with the first picture of the player's tank, and ends a frame later.</summary>
    protected override void OnAfterFrame()
    {
        if (Object.Children.Count > 0)
            Object.Destroy();
        else if (camera.Subject != null)
            DrawAll();
    }

    private void DrawAll()
    {
        var shield = BattleEffects.MakeShieldModel();
        shield.Material!.Color = Color.White.Fade(0);
        Draw(shield, 1);
        foreach (var tank in Host.Scenes.FindAll<TankVisualCustoms>())
        {
            foreach (var cloak in tank.MakeCloaks())
            {
                // One side of a tank is mirrored, for which drivers may compile a shader anew.
                Draw(new MeshRenderer(_line, cloak) { CastsShadow = false }, 1);
                Draw(new MeshRenderer(_line, cloak) { CastsShadow = false }, -1);
            }
        }
    }

    private void Draw(MeshRenderer model, float side)
    {
        const float Ahead = 4;
        (model.Object.LocalPosition, model.Object.LocalScale) = (new(0, 0, Ahead), new(side, 1, 1));
        Object.AddChild(model.Object);
    }
}
