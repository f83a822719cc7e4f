using Duskroll.Players.Records;

namespace Duskroll.Career;

/// <summary>The missions of one day, which begins at midnight in the player's time zone as the server knows it.</summary>
public sealed class MissionsSet
{
    private readonly List<MissionData.Item> _items = [];
    private readonly double _utcOffsetMinutes;

    private MissionsSet(DailyMissions told)
    {
        (GivenDate, _utcOffsetMinutes) = (told.lastUpdate, told.utcOffset);
        foreach (var mission in told.missions!.Values)
        {
            if (App.Missions.Get(mission.missionId) is { } data)
                _items.Add(data.CreateItem().Reach(mission.progress, mission.targetValue, mission.rewardCollected));
        }
    }

    public IReadOnlyList<MissionData.Item> Items => _items;

    public DateTime GivenDate { get; }

    public DateTime AssignDateAtZeroHour => GivenDate.ToUniversalTime().AddMinutes(_utcOffsetMinutes).Date;

    /// <summary>Time of the next missions, on the server's clock.</summary>
    public DateTime EndingDate => DateTime.SpecifyKind(AssignDateAtZeroHour.AddDays(1).AddMinutes(-_utcOffsetMinutes), DateTimeKind.Utc);

    /// <summary>Returns null when the answer contains no missions.</summary>
    public static MissionsSet? Read(DailyMissions? told) => told is { missions: not null } && told.lastUpdate != default ? new(told) : null;

    /// <summary>True when the other set has the same missions with the same progress.</summary>
    public bool HasSameAs(MissionsSet other) =>
        GivenDate == other.GivenDate && _items.Count == other._items.Count
        && _items.TrueForAll(
            item => other.Find(item.Data.UniqueId) is { } same
                && (same.CurrentAttribute, same.RewardCollected) == (item.CurrentAttribute, item.RewardCollected));

    public MissionData.Item? Find(UniqueId mission) => _items.Find(item => item.Data.UniqueId == mission);
}
