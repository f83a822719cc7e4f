using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

// Squads of clan members. The current squad is stored in the profile, which pushes of the server update.
public sealed partial class LevelSelectController
{
    /// <summary>Seconds until joining is retried after a squad turned out to be full.</summary>
    private const float RetryTime = 2;

    /// <summary>Seconds between questions about the awaited leader.</summary>
    private const float LookTime = 10;

    private Routine? _joining;

    /// <summary>Squad of the last battle while the player waits for it to gather again, otherwise null.</summary>
    private FriendlyBattleParty.Party? _former;

    private MateStatus _awaitedStatus;

    /// <summary>True while the player waits for the squad of his last battle.</summary>
    public bool IsAwaitingSquad => _former != null;

    private static BattleInvitesMessageController Invites => App.ScreenManager!.BattleInvites;

    /// <summary>Creates a squad for the selected mode.</summary>
    public IEnumerator InviteParty()
    {
        if (App.UserProfile is not { } player || _levelListWindow.Selected?.ModeData is not { } mode)
            yield break;
        if (player.PlayerClan?.Clan is not { } clan)
        {
            LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.SearchLegion);
            yield break;
        }
        if (!HasFuel(player, mode))
            yield break;
        Analytics.CreateParty();
        var answer = App.CreateFriendlyBattleParty(clan.publicId, mode.UniqueId, UniqueId.Empty);
        yield return answer;
        if (answer.Demand() is not { successful: false, error: var error })
            yield break;
        if (error?.HasCustomError(HandlerErrorCode.BotFlag) == true)
        {
            BotDetectorController.Instance?.VerifyPlayer(() => StartRoutine(InviteParty()), static () => { });
            yield break;
        }
        if (error?.ToString()?.Contains("Dynamic Config", StringComparison.Ordinal) == true)
            throw new RefusedException(Texts.SquadClosed);
        if (error?.IsMismatch() == true)
            App.ResyncServer();
        else
            Invites.GetParties();
        throw new RefusedException();
    }

    /// <summary>Gathers the squad of the last battle again. Its leader creates a new one for the same mode, unless another member has done
    /// so; the others wait on this screen and join as soon as it exists.</summary>
    public IEnumerator GoOnWithSquad(UniqueId mode, FriendlyBattleParty.Party former)
    {
        if (App.ScreenManager is not { } menus)
            yield break;
        (_former, _awaitedStatus) = (former, MateStatus.Here);
        menus.OpenSquad();
        _levelListWindow.SelectMode(mode);
        yield return Wait.While(() => Invites.IsAsking);
        var nextLook = 0d;
        while (_former == former && App.UserProfile is { CurrentParty: null, PlayerClan: { Clan: not null } or { Approved.Count: > 0 } }
            && App.ClanWar is not { IsInBattleLobby: true } && menus.Screens.Contains(Screen))
        {
            var leader = FindAwaited();
            // After a battle the profile is fetched anew, and the clan's members arrive later.
            if (leader != null && App.UserProfile is { PlayerClan: { Clan.members: not null } legion } && !legion.IsMember(leader.publicId))
            {
                App.ShowMessage(Texts.AwaitedHasLeft.GetLocalized(Markup.Escape(leader.name ?? "")));
                break;
            }
            var wanted = leader != null ? [leader] : former.members!;
            var squad = Invites.FindSquadOf(member => wanted.Exists(mate => mate.publicId == member.publicId));
            if (squad != null)
            {
                yield return Invites.Join(squad);
                // A player who leaves the squad again at once has changed his mind.
                if (App.UserProfile is { CurrentParty: not null })
                    break;
                yield return Wait.Seconds(RetryTime);
            }
            else if (leader == null)
            {
                yield return this.StartTask(InviteParty());
                break;
            }
            else if (Clock.UnscaledTime >= nextLook)
            {
                var status = App.GetMateStatus(leader.publicId);
                yield return status;
                (_awaitedStatus, nextLook) = (status.Outcome, Clock.UnscaledTime + LookTime);
                Refresh();
            }
            yield return null;
        }
        if (_former == former)
            StopWaiting();
    }

    /// <summary>Starts the battle for the whole squad; asks the leader first when members aren't ready.</summary>
    public void StartPartyBattle()
    {
        if (App.UserProfile is not { CurrentParty: { } party } player || _levelListWindow.Selected is not { ModeData: { } mode } chosen)
            return;
        if (DescribeLockedMember() is { } why)
            PopUp.Build().WithOk(Texts.SquadHeading, why, null).Show();
        else if (party.members?.Exists(member => !member.ready) == true)
            PopUp.Build().WithChoice(Texts.SquadHeading, Texts.NotAllReady, Texts.Stay, Texts.Go, FindPartyMatchNow).Show();
        else
            FindPartyMatchNow();

        void FindPartyMatchNow()
        {
            if (!HasFuel(player, mode) || App.ScreenManager is not { } menus)
                return;
            menus.JoinMatch.LookFor(mode, chosen.PlayData);
            menus.AppendWindow(menus.JoinMatch);
            menus.StartBattle.FindPartyMatchNow();
            Analytics.TrackBattleMode("Clan", $"{mode.GameMode}");
        }
    }

    /// <summary>Names a member of the squad who hasn't unlocked the selected mode or the squad's map. Null when all have.</summary>
    internal string? DescribeLockedMember()
    {
        if (App.UserProfile is not { CurrentParty: { } party } player || _levelListWindow.Selected is not { } chosen)
            return null;
        // Without a map of its own, the squad fights on one that all members have unlocked.
        PlayerLevelData.IUnlockable? battle = party.mapId != null && chosen.PlayData is { } play ? play : chosen.ModeData;
        var locked = player.FindLockedMember(battle)?.name ?? (player.IsPlayerLevelUnlocked(chosen.PlayData) ? null : player.Nickname);
        return locked == null ? null : Texts.LevelTooLow.GetLocalized(Markup.Escape(locked));
    }

    public Task? LeaveParty()
    {
        if (App.UserProfile is { CurrentParty: { } party } player)
            return AskForParty(App.LeaveFriendlyBattleParty(party.party, player.ClanId));
        Invites.GetParties();
        return null;
    }

    /// <summary>Leaves the squad for good. A player who only leaves it for another tab joins it again when he comes back.</summary>
    private Task? LeaveForGood()
    {
        if (App.UserProfile is { CurrentParty: { } party })
            Invites.MarkLeft(party.party);
        return LeaveParty();
    }

    /// <summary>The leader that the player waits for; null when the player led the squad himself.</summary>
    private FriendlyBattleParty.Party.Member? FindAwaited() =>
        _former?.members?.Find(static member => member.leader && member.publicId != App.UserProfile?.PublicId);

    private IEnumerator? StopWaiting()
    {
        _former = null;
        Refresh();
        return null;
    }

    private static bool HasFuel(LocalProfile player, Data.ModeData mode)
    {
        if (player.HasEnoughEnergy(mode.EnergyCost))
            return true;
        Host.Current.Get<Wallet>().GetFuel?.Invoke(mode.EnergyCost);
        return false;
    }

    /// <summary>Fetches the squads after a refusal, since the shown state is outdated then.</summary>
    private static Task AskForParty(Task<bool> request) => request.OnFinished(static (Task answer) =>
    {
        if (answer.Failure is RefusedException)
            Invites.GetParties();
    });

    /// <summary>Joins a clan squad with a free place automatically when the tab is opened.</summary>
    private IEnumerator UpdateSquads()
    {
        // The window opens at its last tab, also on the way to another one.
        yield return null;
        if (_current != Mode.Squad || _former != null || App.ClanWar is { IsInBattleLobby: true }
            || App.UserProfile is not { CurrentParty: null })
            yield break;
        yield return Invites.AutomaticallyJoinExistentParty();
        Refresh();
    }

    private IEnumerator? ReadyUp(bool isReady)
    {
        if (App.UserProfile is not { CurrentParty: { } party } player || _levelListWindow.Selected?.ModeData is not { } mode
            || (isReady && !HasFuel(player, mode)))
            return null;
        return AskForParty(isReady ? App.ReadyOnFriendlyBattleParty(party.party) : App.NotReadyOnFriendlyBattleParty(party.party));
    }

    private void ShowSquad(LocalProfile profile)
    {
        Invites.MarkSeen();
        var (party, own) = (profile.CurrentParty, profile.CurrentPartyMembership);
        var isAlone = profile.PlayerClan?.Clan == null;
        var awaited = party == null ? FindAwaited()?.name : null;
        _squad.Show(party, profile, Invites.Parties, awaited, _awaitedStatus);
        _squad.Leave.Active = own is { leader: true } or { ready: false };
        if (party != null && own is not { leader: true })
            _levelListWindow.SelectMode(party.modeId);
        var isWaiting = own is { ready: true, leader: false } || awaited != null;
        (_battle.Interactable, _battle.Style) =
            (_levelListWindow.Selected != null, isWaiting || isAlone ? MainButton.Resting : MainButton.Amber);
        _battle.Clicked = own is { leader: true } ? StartPartyBattle : null;
        _battle.Run = own switch
        {
            null when isWaiting => StopWaiting,
            null => InviteParty,
            { leader: true } => null,
            _ => () => ReadyUp(!isWaiting),
        };
        _battle.Verb = own switch
        {
            null when !isWaiting => Texts.CreateSquad,
            { leader: true } => Texts.Battle,
            _ => isWaiting ? Texts.CancelReady : Texts.Ready,
        };
        _battle.Note = isWaiting
            ? Texts.WaitingFor.GetLocalized(Markup.Escape(awaited ?? party!.members!.Find(member => member.leader)?.name ?? ""))
            : party != null ? Texts.SquadOf.GetLocalized($"{party.members!.Count}", $"{_levelListWindow.Selected?.ModeData?.EnergyCost}")
            : isAlone ? Texts.NeedsLegion
            : _levelListWindow.Selected?.ModeData?.Title ?? "";
    }

    /// <summary>Sends the leader's choice of mode to the squad.</summary>
    private void ChooseForSquad(CurrentPlayingModes.PlayingMode? mode)
    {
        if (App.UserProfile is { CurrentParty: null } alone)
            ShowSquad(alone);
        if (App.UserProfile is not { CurrentParty: { } party, CurrentPartyMembership.leader: true } || mode?.ModeData is not { } data
            || party.modeId == data.UniqueId)
            return;
        party.modeId = data.UniqueId;
        AskForParty(App.UpdatePartyMap(party.party, data.UniqueId, mode.PlayData?.MapSceneId ?? UniqueId.Empty));
    }
}
