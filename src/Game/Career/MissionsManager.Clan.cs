/*
 * Keeps the legion's weekly mission in step with the server. OnFrame and OnClanUpdate raise
 * _needToAskForClanMission, and AskForMissions then runs FetchClanMission once no daily request is
 * pending. Its answer goes through ApplyClanMission into _clanMissionHelper, from which
 * ClanMission reads. A failed fetch leaves a time in _nextClanQuestion, and IsClanRetryDue turns
 * that into a new request. Claiming runs separately in CollectClan and ends in the same
 * ApplyClanMission.
 */
using System.Collections;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Career;

// The legion's weekly mission and its members' contributions.
public sealed partial class MissionsManager
{
    private readonly ClanMissionHelper _clanMissionHelper = new();
    private readonly Backoff _clanBackoff = new();
    /// <summary>
    /// Server time of the pending retry, or null when the last request didn't fail or its retry has
    /// been raised.
    /// </summary>
    private DateTime? _nextClanQuestion;
    /// <summary>
    /// Measured in seconds of Clock.UnscaledTime, so it can't be compared with the server times
    /// used for retries.
    /// </summary>
    private double _nextWish;

    /// <summary>Data for the mission's entry; null without a legion or mission.</summary>
    public ClanMissionHelper.UIData? ClanMission =>
        App.UserProfile is { } profile && profile.ClanId != UniqueId.Empty && _clanMissionHelper.HasMission()
            ? _clanMissionHelper.NextUITransitionData
            : null;

    public bool HasClanMissionToCollect() => ClanMission?.mission is { CanClaim: true };

    /// <summary>
    /// Only raises the flag; the request leaves with a later AskForMissions, which sends a pending
    /// daily request first.
    /// </summary>
    public void OnClanUpdate() => _needToAskForClanMission = true;

    /// <summary>Requests the members' contributions, at most once a second.</summary>
    public void OnNeedContributions()
    {
        // After a call at 10.0 the limit is 11.0: a call at 10.5 is dropped, one at 11.0 passes.
        if (Clock.UnscaledTime < _nextWish)
            return;
        _nextWish = Clock.UnscaledTime + 1;
        _needToAskForClanMission = true;
    }

    /// <summary>Claims the gold of the legion's level.</summary>
    public Task<ClanMissionData.Item> CollectClanMissionReward() => this.StartTask<ClanMissionData.Item>(CollectClan());

    /// <summary>Retries a failed request, with increasing delays.</summary>
    private bool IsClanRetryDue(DateTime now)
    {
        // A comparison with null is false, so the negated form also returns here when no retry is
        // pending; "now <= _nextClanQuestion" would let null through.
        if (!(now > _nextClanQuestion))
            return false;
        // Cleared so that one failure raises one request; FetchClanMission sets a new time if that
        // fails too.
        _nextClanQuestion = null;
        return true;
    }

    /// <summary>True when a phase, contributing or claiming, has just ended.</summary>
    private bool IsClanPhaseOver()
    {
        if (_clanMissionHelper.CurrentItem is not { } item
            || !(item.EnteredCollectionTime() || (!item.IsContributionTime() && item.TimeToNextMission() < TimeSpan.Zero)))
            return false;
        // An assignment, not a comparison: it tells the helper about the end and returns true.
        // While the condition holds, OnFrame spaces further calls by _checkBackoff.
        return _clanMissionHelper.GrindOrClaimEnd = true;
    }

    private void ApplyClanMission(ClanMissions? told)
    {
        // The item is null without a profile, legion or mission, and also when App.ClanMissions
        // doesn't know the mission's id; the helper is called all the same.
        var item = App.UserProfile is { } profile && profile.ClanId != UniqueId.Empty && told?.mission is { } mission
            ? App.ClanMissions.Get(mission.missionId)?.CreateItem(told)
            : null;
        var isToBeShown = false;
        // The helper may change the flag behind HasNewMissionData. Apply replaces the daily
        // missions first, so the daily flag passed here is already up to date.
        _clanMissionHelper.SetCurrentMission(item, ref _hasNewClanMissionData, ref isToBeShown, _hasNewDailyMissionData);
        if (isToBeShown)
            App.UserProfile?.Touch();
    }

    private IEnumerator FetchClanMission(LocalProfile player)
    {
        // AskForMissions has already cleared the flag, so nothing more is asked until something
        // raises it again, such as OnClanUpdate.
        if (player.ClanId == UniqueId.Empty)
            yield break;
        var request = App.AskForClanMission();
        yield return request;
        if (request.Outcome is not { } told)
        {
            _nextClanQuestion = App.ServerTime.AddSeconds(_clanBackoff.Next());
            yield break;
        }
        // An answer without a mission also counts as success, so the delays start over before the
        // content is checked.
        _clanBackoff.Reset();
        // Without a mission, the next request waits for a change instead of a timer.
        if (player != App.UserProfile || told.clanMission?.mission == null)
            yield break;
        ApplyClanMission(told.clanMission);
        SetContributions(player, told.contributions);
    }

    /// <summary>Repeats the request until the server confirms the claim; a refusal ends it.</summary>
    private IEnumerator CollectClan()
    {
        while (_clanMissionHelper.CurrentItem is { } item)
        {
            var request = App.CollectClanMissionReward();
            yield return request;
            var told = request.Demand();
            if (told is { claimed: true, mission: not null })
            {
                // Checked after the wait, since another answer may have marked the mission as
                // collected meanwhile; the gold is then not added a second time.
                if (App.UserProfile is { } player && _clanMissionHelper.CurrentItem is { RewardCollected: false })
                {
                    // Uses the item taken before the request, because ApplyClanMission below
                    // replaces the helper's current one.
                    player.GainSilently(() => player.HardCurrency += item.GetReward());
                    Analytics.ClainClanMission(item);
                    ApplyClanMission(told);
                    player.Touch();
                }
                yield return item;
            }
            yield return Wait.Seconds(RetryTime);
        }
    }

    private static void SetContributions(LocalProfile player, Dictionary<UniqueId, int>? contributions)
    {
        // Without contributions in the answer, the members keep their former values.
        if (player.PlayerClan?.Clan is not { } clan || contributions == null)
            return;
        // A member missing from the answer gets 0: with only A at 30, A shows 30 and B shows 0.
        foreach (var member in clan.members ?? [])
            member.missionContribution = contributions.GetValueOrDefault(member.publicId);
        clan.ownerMissionContribution = contributions.GetValueOrDefault(clan.ownerPublicID);
        player.Touch();
    }
}
