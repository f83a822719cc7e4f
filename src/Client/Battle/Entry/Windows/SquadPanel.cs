/*
 * Shows either the members of a squad or, without one, a title with a note and up to two open
 * squads to join. All rows and labels are created once, and Show fills them and switches between
 * the two groups. The caller passes in the complete state each time, since the panel keeps none of
 * it apart from what its widgets display.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>The members of the player's squad; without one, the clan's open squads.</summary>
public sealed class SquadPanel : Panel
{
    /// <summary>
    /// Count creates a row for each possible member up front, so Show can index them all, even
    /// before anyone has joined.
    /// </summary>
    private readonly RowList<SquadSlot> _squadSlots = new(() => new SquadSlot { Size = new(556, 114) }, new VerticalLayout { Spacing = 10 })
    {
        Anchor = Anchor.Fill, Margins = new(21, 84, 21, 20), Count = FriendlyBattleParty.MaxMembers,
    };
    /// <summary>
    /// Starts at 300, below the title, the note and the caption. It shares the lower part of the
    /// panel with the picture of the soldiers, so Show displays one or the other.
    /// </summary>
    private readonly RowList<BattleMessage> _invites = new(() => new BattleMessage(), new VerticalLayout { Spacing = 10 })
    {
        Anchor = Anchor.Fill, Margins = new(21, 300, 21, 20),
    };
    /// <summary>
    /// Markup is off because the heading can be a clan's name, which must appear literally. The
    /// title and note do take markup, so names are escaped there.
    /// </summary>
    private readonly Label _heading = new(Texts.SquadHeading, Look.Title with { Size = 27, Spacing = 1 })
    {
        Anchor = Anchor.TopLeft, Position = new(28, -26), Wraps = false, HasMarkup = false,
    };
    private readonly Label _count = new(Look.Small with { Size = 21 })
    {
        Anchor = Anchor.TopRight, Position = new(-180, -32), Wraps = false,
    };
    private readonly Label _title = new(Look.Heading) { Anchor = Anchor.TopEdge, Margins = new(28, 104, 28, 0), Height = 40 };
    private readonly Label _note = new(Look.Note) { Anchor = Anchor.TopEdge, Margins = new(28, 150, 28, 0), Height = 90 };
    private readonly Image _soldiers = new(new("places/soldiers"))
    {
        Anchor = Anchor.Bottom, Position = new(0, 40), Size = new(443, 240), StopsPointer = false,
    };
    private readonly Label _open = new(Texts.OpenSquads, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(28, -264), Wraps = false };

    public SquadPanel() : base(Look.MarkedPlate)
    {
        Leave = new SmallButton(Texts.LeaveSquad) { Anchor = Anchor.TopRight, Position = new(-20, -12), Size = new(140, 58) };
        Children = [_heading, _count, Leave, _squadSlots, _title, _note, _soldiers, _open, _invites];
    }

    public SmallButton Leave { get; }

    /// <summary>Shows the squad, or the clan's open ones. <paramref name="awaited"/> is the name of the leader that the player waits for,
    /// if any.</summary>
    public void Show(
        FriendlyBattleParty.Party? party, LocalProfile profile, IReadOnlyList<FriendlyBattleParty.Party> others, string? awaited,
        MateStatus awaitedStatus)
    {
        var (isIn, clan) = (party != null, profile.PlayerClan?.Clan);
        // The slots, the count and the leave button appear together; the title and note below take
        // the opposite state.
        _squadSlots.Active = _count.Active = Leave.Active = isIn;
        _title.Active = _note.Active = !isIn;
        _heading.Text = clan?.name ?? Texts.SquadHeading;
        // Without a squad the hidden slots aren't updated and keep their last members until the
        // next squad is shown.
        if (party != null)
        {
            _count.Text = Texts.SquadPlaces.GetLocalized($"{party.members?.Count}", $"{FriendlyBattleParty.MaxMembers}");
            // Runs over all places, not just the members: with two members, index 2 and up give
            // null, which a slot shows as a free place.
            for (var i = 0; i < FriendlyBattleParty.MaxMembers; i++)
                _squadSlots[i].SetUp(party.members?.ElementAtOrDefault(i));
        }
        (_title.Text, _note.Text) = clan == null ? (Texts.NoLegion, Texts.NoLegionMore)
            : awaited == null ? (Texts.FightBeside, Texts.FightBesideMore)
            : (Texts.WaitingFor.GetLocalized(Markup.Escape(awaited)),
                (awaitedStatus switch
                {
                    MateStatus.Away => Texts.AwaitedIsAway,
                    MateStatus.Fighting => Texts.AwaitedIsFighting,
                    _ => Texts.WaitingForMore,
                }).GetLocalized(Markup.Escape(awaited)));
        // Inside a squad an empty list removes earlier rows, which also hides the caption below.
        _invites.Show(isIn ? [] : others.Take(2).ToList(), static (row, other) => row.SetUp(other));
        // Has to follow the call above, since it reads the new row count.
        _open.Active = _invites.Count > 0;
        // The picture fills the space when there is neither a squad nor an open one to list.
        _soldiers.Active = !isIn && !_open.Active;
    }
}
