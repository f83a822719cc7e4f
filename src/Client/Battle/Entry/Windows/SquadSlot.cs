/*
 * Displays one place of a squad, either taken by a member or free. SetUp does the work and can be
 * called again with each update: it compares the new ready state with the remembered one to decide
 * on the slide-in animation and the sound. ShowOnTheWay builds on SetUp and hides the ready state.
 * Paint adds a dashed frame to free places.
 */
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>A squad slot: the member with ready state and cards, or a free place.</summary>
public sealed class SquadSlot : Panel
{
    /// <summary>Distance that a new member slides in from the right.</summary>
    private const float Way = 300;

    private static readonly PanelStyle _member = new(Look.Night.Fade(0.92f)) { Cut = 6 };
    private static readonly PanelStyle _empty = new(Look.Night.Fade(0.4f)) { Cut = 6 };

    /// <summary>
    /// Tiles for the member's cards; SetUp sets their number before it fills them.
    /// </summary>
    private readonly RowList<CardTile> _powerUps = new(
        () => new CardTile(height: 78) { CanAdd = false },
        new HorizontalLayout { Spacing = 6, Align = Anchor.Right, Stretch = false });
    private readonly Panel _color = new(new PanelStyle(Look.Amber)) { Anchor = Anchor.LeftEdge, Width = 6 };
    private readonly Panel _rank = new(Look.Field) { Anchor = Anchor.Left, Position = new(22, 0), Size = new(68) };
    private readonly Image _badge = new() { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false };
    private readonly Label _title = new(Look.Strong with { Size = 25, Weight = 700 })
    {
        Anchor = Anchor.TopLeft, Wraps = false, HasMarkup = false,
    };
    private readonly Label _statusText = new(Look.Small with { Weight = 600 }) { Anchor = Anchor.TopLeft, Wraps = false };
    private readonly Image _tick = new(Icons.Get("tick"))
    {
        Anchor = Anchor.TopLeft, Position = new(108, -64), Size = new(22), Color = Look.Good, StopsPointer = false, Active = false,
    };
    private readonly Widget _content = new() { Anchor = Anchor.Fill };
    private readonly AnimationPlayer _coming;
    /// <summary>
    /// Ready state at the last SetUp; null while the place is free, which is how a newcomer is
    /// recognised.
    /// </summary>
    private bool? _wasReady;

    public SquadSlot() : base(_empty)
    {
        Size = new(520, 114);
        _rank.Children = [_badge];
        (_powerUps.Anchor, _powerUps.Position, _powerUps.Size) = (Anchor.Right, new(-18, 0), new(190, 78));
        _content.Children = [_color, _rank, _title, _tick, _statusText, _powerUps];
        Children = [_content];
        // Way runs from 1 to 0 within 0.25. At 1 the margins 300 and -300 shift the content right
        // by 300 without changing its width, and it is transparent; at 0 it is in place and
        // opaque. SetUp starts the clip, so it doesn't run for a free place.
        Components.Add(
            _coming = new AnimationPlayer
            {
                Clips =
                {
                    new("Come")
                    {
                        { Curve.Ease(1, 0, 0.25f), way =>
                            (_content.Margins, _content.Alpha) = (new(Way * way, 0, -Way * way, 0), 1 - way) },
                    },
                },
            });
    }

    /// <summary>Shows a member without the ready state, for the way into battle.</summary>
    public void ShowOnTheWay(FriendlyBattleParty.Party.Member member)
    {
        // Has to come first, because SetUp sets the tick and the title position that are replaced
        // next.
        SetUp(member);
        (_tick.Active, _statusText.Active, _title.Position) = (false, false, new(108, -41));
    }

    public void SetUp(FriendlyBattleParty.Party.Member? member)
    {
        var isThere = member != null;
        (Style, _color.Active, _rank.Active, _powerUps.Active) = (isThere ? _member : _empty, member is { leader: true }, isThere, isThere);
        // The rank field ends at 22 + 68 = 90, so a member's texts start at 108. A free place has
        // no rank and starts at 28.
        var left = isThere ? 108 : 28;
        // The leader gets no tick, even when ready, since his status names his role. With a tick
        // the status text moves from 108 to 136, past the tick's end at 130.
        _tick.Active = member is { ready: true, leader: false };
        (_title.Position, _statusText.Position) = (new(left, -26), new(_tick.Active ? left + 28 : left, -64));
        _title.Alpha = isThere ? 1 : 0.5f;
        // Clearing the remembered state makes the next member slide in. Badge and cards can keep
        // their old content, as their panels are hidden.
        if (member == null)
        {
            (_title.Text, _statusText.Text, _statusText.Color, _wasReady) = (Texts.OneMore, Texts.AnyoneCanJoin, Look.Muted, null);
            return;
        }
        (_title.Text, _badge.Picture) = (member.name ?? "", (App.Ranks.Get(member.rankId) ?? App.Ranks[0]).Sprite);
        (_statusText.Text, _statusText.Color) = member switch
        {
            { leader: true } => (Texts.Leader, Look.Amber),
            { ready: true } => (Texts.Ready, Look.Good),
            _ => (Texts.NotReady, Look.Muted),
        };
        // A newcomer goes from null to false or true and slides in without a sound. A later change
        // from false to true plays the sound, and a repeated true does nothing.
        if (_wasReady == null)
            _coming.Play("Come");
        // Every member of the squad hears that this one is ready.
        if (member.ready && _wasReady == false)
            App.GarageAudio?.PlayTabsAndJoinButtons();
        // Stored after both checks, which need the former value.
        _wasReady = member.ready;
        _powerUps.Count = Profile.LoadoutSlots;
        for (var i = 0; i < Profile.LoadoutSlots; i++)
        {
            // An empty slot, a deck that is missing or too short, and an unknown card all lead to
            // no picture, and thus to a faded tile.
            _powerUps[i].Picture = member.battleDeck?.ElementAtOrDefault(i) is { } id
                ? App.NetworkManager.PowerUpCards.Get(id)?.Thumbnail
                : null;
            // Only the member himself can fill empty slots, so they are faded.
            _powerUps[i].Alpha = _powerUps[i].Picture != null ? 1 : 0.25f;
        }
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        // SetUp assigns one of two shared styles, so the style tells whether the place is free.
        if (Style == _empty)
            painter.DashedFrame(Rect, Look.Line);
    }
}
