using System.Collections;
using Duskroll.Career;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>An open squad of the clan, which the player can join.</summary>
public sealed class BattleMessage : InfoRow
{
    private readonly SmallButton _join;

    public BattleMessage() : this(new SmallButton(Texts.JoinSquad, Look.Claim))
    {
    }

    private BattleMessage(SmallButton join) : base("", "", join) => _join = join;

    public FriendlyBattleParty.Party? PartyInfo { get; private set; }

    public void SetUp(FriendlyBattleParty.Party info)
    {
        PartyInfo = info;
        Refresh();
    }

    public void Refresh()
    {
        if (PartyInfo is not { members: [var first, ..] members } party)
            return;
        (Title, Note) = (first.name ?? "", Texts.SquadPlaces.GetLocalized($"{members.Count}", $"{SquadPanel.Places}"));
        Icon = (App.Ranks.Get(first.rankId) ?? App.Ranks[0]).Sprite;
        _join.Active = App.UserProfile is { CurrentParty: null } && BattleInvitesMessageController.CanJoin(party);
        _join.Run = JoinPartyClicked;
    }

    public object? JoinPartyClicked() => App.ScreenManager is { } menus && PartyInfo is { } party ? Join(menus.BattleInvites, party) : null;

    private static IEnumerator Join(BattleInvitesMessageController invites, FriendlyBattleParty.Party party)
    {
        yield return invites.Join(party);
        if (App.UserProfile is { CurrentParty: null })
            throw new RefusedException(Texts.SquadIsGone);
    }
}
