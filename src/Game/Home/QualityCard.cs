/*
 * Shows the equipped tank on a card, made at the quality level that the card stands for. The
 * constructor puts the model view behind the card's other content, OnEnabled makes the model, and
 * PaintOver draws the frame on top.
 */
using Duskroll.Battle.View;
using Duskroll.Core.Languages;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// The player's own tank as one level of quality makes it.
internal sealed class QualityCard : ChoiceCard
{
    /// <summary>
    /// The level is the index here, so it must be from 0 to 3.
    /// </summary>
    private static readonly LocalizationKey[] _names = [Texts.Low, Texts.Medium, Texts.High, Texts.Ultra];

    /// The frame lies over the tank.
    private static readonly PanelStyle _edge = Look.Plate with { Top = Color.Clear, Bottom = Color.Clear };
    /// <summary>
    /// Both frames have a clear middle, which leaves the tank visible beneath them.
    /// </summary>
    private static readonly PanelStyle _chosenEdge = Look.ChosenPlate with { Top = Color.Clear, Bottom = Color.Clear };

    private readonly int _level;
    private readonly ModelView _tank = new() { Anchor = Anchor.Fill, Margins = new(3), Yaw = 148, Pitch = 4, Fill = 1.9f };

    public QualityCard(int level) : base(_names[level].GetLocalized())
    {
        _level = level;
        Size = new(236, 172);
        Masks = true;
        Object.AddChild(_tank.Object);
        _tank.Object.SiblingIndex = 0;
    }

    protected override void PaintOver(Painter painter)
    {
        painter.Panel(Rect, IsChosen ? _chosenEdge : _edge);
        base.PaintOver(painter);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Without a profile, a tank's prefab or its template the card stays without a new model.
        // This returns before the graphics level is touched.
        if (App.UserProfile is not { EquippedTank.Data.GaragePrefab.Guid: { } name } profile || Host.Get<Templates>().Find(name) is not { } template)
            return;
        // A model is as fine as the level at which it is made.
        var graphics = Host.Get<Graphics>();
        // The level belongs to the shared graphics, so it is changed just for making and painting
        // this model and then set back. Whatever depends on the card's level has to stand between
        // the two.
        var own = graphics.Level;
        graphics.Level = _level;
        _tank.Model = template.Make();
        if (_tank.Model.Get<TankVisualCustoms>() is { } paint)
        {
            paint.ApplyPattern(profile.EquippedPattern);
            paint.ApplyDecal(profile.EquippedDecal);
        }
        graphics.Level = own;
    }
}
