using System.Collections;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Crates;

/// <summary>Caches the player's battle pack. The server fills, opens and replaces it.</summary>
public sealed class BattlePackManager : SyncedManager<BattlePackManager>, IBattlePackManager
{
    private const int FirstBattles = 5;

    private BattlePack? _currentPack;

    /// <summary>End of the last pack that has expired, to request the next one only once.</summary>
    private DateTime _asked;

    /// <summary>False during the first battles.</summary>
    public bool HasPack => _currentPack is { Metadata: not null } && App.UserProfile is { Stats.Battles: >= FirstBattles };

    public bool HasLoaded => HasPack && (!_currentPack!.IsFull || _currentPack.GetTimeToExpire() > TimeSpan.Zero);

    /// <summary>Null until it is loaded, and after it has expired.</summary>
    public BattlePack? CurrentPack => HasLoaded ? _currentPack : null;

    /// <summary>Points of the last battle, until the player has seen them.</summary>
    public int PointsDiff { get; set; }

    IBattlePackManager.BattlePack IBattlePackManager.CurrentPack =>
        CurrentPack is { } pack ? new(pack.IsFull, pack.Points, pack.PointsToOpen) : default;

    public static BattlePackData? GetPackByLevel(int level) => App.BattlePacks.ElementAtOrDefault(level - 1);

    /// <summary>Pays for the pack and opens it; returns its contents. A refusal restores the server's values.</summary>
    public Task<BattlePackRewards> OpenBattlePack() => this.StartTask<BattlePackRewards>(Open());

    /// <summary>Applies the server's state.</summary>
    public void Apply(Players.Records.BattlePack? told) => _currentPack = told == null ? null : new(told, GetPackByLevel(told.level));

    /// <summary>Fetches the next pack when the current one has expired.</summary>
    protected override void OnFrame()
    {
        if (_currentPack?.Expiry is not { } end || end == _asked || App.ServerTime < end + App.ClockTolerance
            || App.State == App.AppState.Battle)
            return;
        _asked = end;
        Sync(force: true);
    }

    protected override IEnumerator Fetch()
    {
        var request = App.GetBattlePack();
        yield return request;
        if (request.Outcome is { } told)
            Apply(told);
        yield return request.Valid;
    }

    private IEnumerator Open()
    {
        if (CurrentPack is not { CanBeOpened: true } pack || App.UserProfile is not { } player || player.HardCurrency < pack.CostToOpen)
            throw new InvalidOperationException("The battle pack can't be opened now");
        player.HardCurrency -= pack.CostToOpen;
        var request = App.GetMetagameHandlerClient().OpenBattlePack();
        yield return request;
        if (request.Outcome is not { user: { } balance, chestRewards: { } contents } answer)
        {
            App.ResyncServer();
            throw LostAnswerException.Of(request)
                ?? new InvalidOperationException("The server didn't open the battle pack", request.Exception);
        }
        PointsDiff = -1;
        Analytics.BattlePackOpened(pack);
        Apply(answer.battlePack);
        player.Reward(contents, isDoubleChestReward: false);
        (player.HardCurrency, player.SoftCurrency) = (balance.hardCurrency, balance.softCurrency);
        Analytics.OpenBattlePack(contents);
        if (balance.freeEnergyEndingDate is { } end)
            player.FreeEnergyEndingDate = end;
        App.GetInventory();
        yield return answer;
    }

    /// <summary>State of the player's pack.</summary>
    public sealed class BattlePack(Players.Records.BattlePack record, BattlePackData? metadata)
    {
        [Unused]
        public string Id { get; } = record.id ?? "";

        public int Level { get; } = record.level;

        public DateTime StartedAt { get; } = record.startedAt;

        public DateTime? FullAt { get; } = record.fullAt;

        /// <summary>Null for an unknown level.</summary>
        public BattlePackData? Metadata { get; } = metadata;

        public int Points { get; } = Math.Clamp(record.pointsAccumulated, 0, metadata?.Points ?? 0);

        public bool IsFull => FullAt != null;

        public int PointsToOpen => Metadata?.Points ?? 0;

        public int CostToOpen => Metadata?.Cost ?? 0;

        public int MinPointsToOpen => PointsToOpen / 2;

        public bool CanBeOpened => Metadata != null && Points >= MinPointsToOpen;

        public float FillPercentage => PointsToOpen == 0 ? 0 : (float)Points / PointsToOpen;

        public TimeSpan GetTimeToExpire() => Expiry is { } end && end - App.ServerTime is { Ticks: > 0 } left
            ? TimeSpan.FromSeconds((long)left.TotalSeconds)
            : TimeSpan.Zero;

        /// <summary>Time at which a full pack expires, or null.</summary>
        public DateTime? Expiry => FullAt?.AddSeconds(Metadata?.ExpirationTime ?? 0);
    }
}
