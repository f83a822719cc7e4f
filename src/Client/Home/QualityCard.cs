/*
 * Shows one graphics quality as a small picture: a sky, the player's equipped tank at this card's
 * level, a shade and a tick. The constructor stacks these layers, OnEnabled makes the tank, and
 * OnFrame and PaintOver follow IsChosen, which OptionsWindow.ShowQuality sets. The detail of a
 * model is fixed when it is made, so OnEnabled switches the shared graphics level for that moment.
 */
using Duskroll.Battle.View;
using Duskroll.Core.Languages;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Option for a graphics quality; shows the player's tank in that quality.</summary>
internal sealed class QualityCard : ChoiceCard
{
    /// <summary>
    /// Indexed by level in the call to the base constructor, so a card's level must be from 0 to 3.
    /// </summary>
    private static readonly LocalizationKey[] _names = [Texts.Low, Texts.Medium, Texts.High, Texts.Ultra];

    /// <summary>Transparent, since the border is drawn over the tank.</summary>
    private static readonly PanelStyle _edge = Look.Plate with { Top = Color.Clear, Bottom = Color.Clear };
    private static readonly PanelStyle _chosenEdge = Look.ChosenPlate with { Top = Color.Clear, Bottom = Color.Clear };

    private readonly int _level;
    private readonly ModelView _tank = new() { Anchor = Anchor.Fill, Margins = new(3), Yaw = 128, Pitch = 4, Fill = 2 };
    private readonly Image _tick = new(Icons.Get("tick"))
    {
        Anchor = Anchor.BottomRight, Position = new(-12, 12), Size = new(30), Color = Look.Amber, StopsPointer = false,
    };

    public QualityCard(int level) : base(_names[level].GetLocalized())
    {
        _level = level;
        Size = new(236, 172);
        Masks = true;
        // The home screen's evening sky, with a shade below for the name.
        Widget[] picture =
        [
            new Image(new("dusk/sky")) { KeepsShape = false, Anchor = Anchor.Fill, Margins = new(-60, -40, -60, 62), StopsPointer = false },
            _tank,
            new Panel(new PanelStyle(Look.Night.Fade(0), Look.Night.Fade(0.85f)))
            {
                Anchor = Anchor.BottomEdge, Height = 74, StopsPointer = false,
            },
        ];
        // The indices 0, 1 and 2 put sky, tank and shade in this order beneath whatever the base
        // class has added. Simply appended, they would cover it.
        for (var i = 0; i < picture.Length; i++)
        {
            Object.AddChild(picture[i].Object);
            picture[i].Object.SiblingIndex = i;
        }
        // Appended last and given no index, so the tick stays above the picture.
        Object.AddChild(_tick.Object);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _tick.Active = IsChosen;
    }

    protected override void PaintOver(Painter painter)
    {
        painter.Panel(Rect, IsChosen ? _chosenEdge : _edge);
        base.PaintOver(painter);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Without a profile, an equipped tank's prefab or a template for it, no model is made and
        // the level stays untouched.
        if (App.UserProfile is not { EquippedTank.Data.GaragePrefab.Guid: { } name } profile
            || Host.Get<Templates>().Find(name) is not { } template)
            return;
        // Models are created in the detail of the current quality.
        var graphics = Host.Get<Graphics>();
        // The level belongs to the whole game, so it is remembered here and put back below. A
        // return added in between would leave the game at this card's quality.
        var own = graphics.Level;
        graphics.Level = _level;
        _tank.Model = template.Make();
        // Pattern and decal are optional: a model without TankVisualCustoms is shown as it was
        // made.
        if (_tank.Model.Get<TankVisualCustoms>() is { } paint)
        {
            paint.ApplyPattern(profile.EquippedPattern);
            paint.ApplyDecal(profile.EquippedDecal);
        }
        graphics.Level = own;
    }
}
