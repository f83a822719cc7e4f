/*
 * Shows one clan squad as a row and lets the player join it. SetUp stores the squad, and Refresh
 * derives all that is shown from it and from the player's profile, so Refresh is needed again when
 * either changes. The button runs JoinPartyClicked, which joins through the menus' BattleInvites
 * and then opens the squad or throws.
 */
using System.Collections;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Row of an open clan squad, with a button to join it.</summary>
public sealed class BattleMessage : InfoRow
{
    private readonly Image _flag = new() { Size = new(45, 30), StopsPointer = false };
    private readonly Seats _seats;
    private readonly SmallButton _join;

    public BattleMessage() : this(new Seats(), new SmallButton(Texts.JoinSquad, Look.Claim))
    {
    }

    /// <summary>
    /// The public constructor creates both widgets before the base constructor runs, so the same
    /// objects can go into the row and into the fields.
    /// </summary>
    private BattleMessage(Seats seats, SmallButton join) : base("", "", seats, join)
    {
        (_seats, _join, Words.Width) = (seats, join, 1);
        Object.AddChild(_flag.Object);
        // Places the flag between rank and name.
        _flag.Object.SiblingIndex = 1;
    }

    public FriendlyBattleParty.Party? PartyInfo { get; private set; }

    public void SetUp(FriendlyBattleParty.Party info)
    {
        PartyInfo = info;
        Refresh();
    }

    /// <summary>
    /// Does nothing without a squad or for one without members. The first member stands for the
    /// squad with name, rank and flag.
    /// </summary>
    public void Refresh()
    {
        if (PartyInfo is not { members: [var first, ..] members } party)
            return;
        // The number of members is shown by the seats.
        (Title, Note) = (Markup.Escape(first.name ?? ""), GameData.Current.Modes.Get(party.modeId)?.Title ?? "");
        // An unknown rank falls back to the first one, as does an unknown flag below.
        Icon = (App.Ranks.Get(first.rankId) ?? App.Ranks[0]).Sprite;
        _flag.Picture = (App.Flags.Get(first.countryFlagId) ?? App.Flags[0]).Sprite;
        (_seats.Taken, _seats.Own) = (members.Count, members.FindIndex(static member => member.publicId == App.UserProfile?.PublicId));
        // Hidden while the player is in a squad, and for a full one.
        _join.Active = App.UserProfile is { CurrentParty: null } && BattleInvitesMessageController.CanJoin(party);
        _join.Run = JoinPartyClicked;
    }

    public IEnumerator? JoinPartyClicked() => App.ScreenManager is { } menus && PartyInfo is { } party ? Join(menus, party) : null;

    /// <summary>Joins and then opens the squad.</summary>
    private static IEnumerator Join(ScreenManager menus, FriendlyBattleParty.Party party)
    {
        yield return menus.LeaveClanClash();
        yield return menus.BattleInvites.Join(party);
        // Join of BattleInvites finishes whether or not the player got in, so success is read from
        // his CurrentParty. While connected, a missing squad means a refusal; otherwise the answer
        // was lost.
        if (App.UserProfile is { CurrentParty: null })
            throw App.IsMetagameConnected ? new RefusedException(Texts.SquadIsGone) : new LostAnswerException();
        if (!menus.IsOnTop(menus.LevelSelect))
            menus.OpenSquad();
    }

    /// <summary>Draws the squad's places: taken, the player's own, and free ones.</summary>
    private sealed class Seats : Widget
    {
        private const float Side = 24;
        private const float Gap = 8;
        private const int InRow = 2;

        private static readonly PanelStyle _seat = new(Color.White) { Cut = 6 };

        public int Taken { get; set => SetPainted(ref field, value); }

        /// <summary>
        /// Index of the player's seat. The -1 that FindIndex gives for a squad without him matches
        /// no seat in Paint.
        /// </summary>
        public int Own { get; set => SetPainted(ref field, value); } = -1;

        protected override float MeasureWidth() => (InRow * (Side + Gap)) - Gap;

        /// <summary>
        /// Whole rows only, so MaxMembers has to be a multiple of InRow. Two rows would be 2 * 32 -
        /// 8 = 56 high.
        /// </summary>
        protected override float MeasureHeight(float width) => (FriendlyBattleParty.MaxMembers / InRow * (Side + Gap)) - Gap;

        protected override void Paint(Painter painter)
        {
            // Fills rows from the top left: seat 3 is in column 1 of row 1. The own seat is tested
            // first, as it also counts as taken.
            for (var i = 0; i < FriendlyBattleParty.MaxMembers; i++)
                painter.Panel(
                    new(Rect.X + (i % InRow * (Side + Gap)), Rect.Top - Side - (i / InRow * (Side + Gap)), Side, Side), _seat,
                    i == Own ? Look.Gold : i < Taken ? Look.Ink : Look.Line);
        }
    }
}
