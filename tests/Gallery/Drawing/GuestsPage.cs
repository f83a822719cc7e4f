/*
 * Places a tank model and a particle effect among the widgets of a card, to show that 3D objects
 * take their turn between them. All are children of the card's object, and the texts tell what to
 * expect: the label lies behind the tank, the button before it.
 */
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Drawing;

/// <summary>3D objects between widgets: a tank on a card, and sparks behind its name.</summary>
internal sealed class GuestsPage : GalleryPage
{
    public override string Name => "drawing/guests";

    public override float ShotAfter => 1.5f;

    public override void Make(Scene scene)
    {
        var tank = scene.Host.Get<ModelKit>().MakeTank(scene.Host.Get<AssetStore>().Load<TankDesign>("massif"));
        // The card is measured in units of the interface, 900 by 700, so the model has to be
        // enlarged.
        tank.Object.LocalScale = new Vector3(80);
        tank.Object.LocalPosition = new Vector3(0, -120, 0);
        // The turn by 130 degrees applies first and the tilt after it, so the tank tilts towards
        // the viewer's side and not about its own axis.
        tank.Object.LocalRotation = Maths.Euler(-14, 0, 0) * Maths.Euler(0, 130, 0);
        var sparks = new ParticleEffect
        {
            PlaysWhenEnabled = true, Loops = true, Rate = 60, Shape = ParticleShape.Cone(60), Lifetime = new(0.4f, 1.2f),
            Speed = new(2, 5), Size = new(0.06f, 0.14f), Gravity = 4,
            Colors = [Look.AmberLight, Look.AmberDark.Fade(0)], Material = new Material(Shader.Glow),
            Object = { LocalScale = new Vector3(80), LocalPosition = new Vector3(0, -230, 0), LocalRotation = Maths.Euler(-90, 0, 0) },
        };
        var card = new Panel(Look.Window)
        {
            Size = new(900, 700),
            Children = [new Label("Behind the tank", Look.Title) { Anchor = Anchor.Top, Position = new(0, -180) }],
        };
        // The order of these calls matters: the label is already a child, then come tank, sparks
        // and button.
        card.Object.AddChild(tank.Object);
        card.Object.AddChild(sparks.Object);
        card.Object.AddChild(new Button("Before it", Look.Main) { Anchor = Anchor.Bottom, Position = new(0, 60) }.Object);
        scene.Add(new Canvas { Children = [card] });
    }
}
