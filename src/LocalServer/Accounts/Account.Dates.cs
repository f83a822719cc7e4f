using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// Lists all dates in an account that have to move when a clock is corrected or the player's time zone changes. New ones must be added here.
public sealed partial class Account
{
    /// <summary>Moves the dates that count in days of the player's own time zone.</summary>
    public void MoveOwnDays(DateMove move)
    {
        move.Apply(ref User.lastLoginDate);
        CheckIn?.Start = move.Of(CheckIn.Start);
        Missions?.lastUpdate = move.Of(Missions.lastUpdate);
        Christmas?.Last = move.Of(Christmas.Last);
    }

    /// <summary>Moves daily and periodic dates, and the ends of offers.</summary>
    public void MoveDays(DateMove move)
    {
        MoveOwnDays(move);
        move.Apply(ref User.createdAt);
        move.Apply(ref User.lastVipLoginDate);
        move.Apply(ref User.claimInviteRewardsTime);
        move.Apply(ref User.lastClanMissionContributionDate);
        move.Apply(ref User.activeCouponExpiringDate);
        move.Apply(ref User.activeVipHcRewardExpiringDate);
        if (User.luckDrawStates is { } draws)
            move.Apply(ref draws.freeResetTime);
        if (ActivityLogs.dailyHardPackState is { } daily)
            move.Apply(ref daily.refreshDate);
        foreach (var state in (User.adsStates ?? []).Values.Concat((User.packsStates ?? []).Values))
            move.Apply(ref state.cycleStartDate);
        foreach (var offer in User.discountOffers ?? [])
            move.Apply(ref offer.endDate);
        foreach (var cup in Cups)
            move.Apply(ref cup.lastFreeTournamentPlayedDate);
        foreach (var order in Merits)
        {
            move.Apply(ref order.startDate);
            move.Apply(ref order.endDate);
            move.Apply(ref order.dailyResetTime);
        }
        Points?.Missions.lastUpdate = move.Of(Points.Missions.lastUpdate);
        (FreeClimb, LastOffer, NextInvitation) = (move.Of(FreeClimb), move.Of(LastOffer), move.Of(NextInvitation));
        (CameBack, TimeZoneSince) = (move.Of(CameBack), move.Of(TimeZoneSince));
    }

    /// <summary>Moves the ends of waiting times: fuel, deliveries, crates, bans.</summary>
    public void MoveWaits(DateMove move)
    {
        move.Apply(ref User.nextEnergy);
        move.Apply(ref User.bannedUntil);
        foreach (var order in User.pendingOrders ?? [])
        {
            move.Apply(ref order.timestamp);
            move.Apply(ref order.deliverTime);
            move.Apply(ref order.deliverTimeNoVip);
        }
        foreach (var slot in (User.chestSlots ?? []).OfType<UserProfile.ChestSlot>())
        {
            move.Apply(ref slot.timeOpened);
            move.Apply(ref slot.deliverTime);
            move.Apply(ref slot.deliverTimeNoVip);
        }
        Offline.Last = move.Of(Offline.Last);
        HomeSince = HomeSince is { } home ? move.Of(home) : null;
    }
}

/// <summary>Shifts all dates that are later than a given one.</summary>
public readonly record struct DateMove(DateTime After, TimeSpan By)
{
    public DateTime Of(DateTime date) => date > After ? date + By : date;

    public void Apply(ref DateTime date) => date = Of(date);

    public void Apply(ref DateTime? date) => date = date is { } known ? Of(known) : null;
}
