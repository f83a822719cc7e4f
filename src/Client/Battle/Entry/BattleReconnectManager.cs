using System.Collections;
using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Core.Managers;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Battle.Entry;

/// <summary>Saves the address of each local player's last online battle, so that the menus can offer to rejoin it after the game was
/// closed.</summary>
public sealed class BattleReconnectManager : Manager<BattleReconnectManager>
{
    private const int UsualSeconds = 180;
    private const int NoPort = -1;

    private bool _isFighting;
    private bool _hasBegun;
    private bool _isSubscribed;

    /// <summary>Raised once per visit to the menus, as soon as there is a handler: the last battle may still be running at this address
    /// (host:port).</summary>
    public event Action<string>? BattleReconnectEvent;

    /// <summary>Raised once when the last battle ended because closing the game also stopped the servers on this machine.</summary>
    public event Action? BattleBrokeOff;

    /// <summary>True once the menus know whether they have to show something about the last battle.</summary>
    public bool HasAnnounced { get; private set; }

    /// <summary>True when the player's tank was in that battle: its fuel is paid then, and rejoining is free.</summary>
    public static bool IsPaid => Preferences.GetInt(KeyOf("lastBattlePaidKey")) != 0;

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>Address of the account server. A battle ends with the servers that started it, and local ones stop with the game.</summary>
    private static string Servers => App.HasEnv ? $"{App.Env.HostUrl}:{App.Env.Port}" : "";

    public static string GetLastBattleHostKey() => KeyOf("lastBattleHostKey");

    public static string GetLastBattlePortKey() => KeyOf("lastBattlePortKey");

    public static string GetLastBattleTimestampKey() => KeyOf("lastBattleTimestampKey");

    public static string GetLastBattleSecsDurationKey() => KeyOf("lastBattleSecsDurationKey");

    public static bool ThereIsOnGoingBattle() =>
        Preferences.GetText(GetLastBattleHostKey()).Length > 0 && Preferences.GetText(KeyOf("lastBattleServersKey")) == Servers
        && DateTime.TryParse(
            Preferences.GetText(GetLastBattleTimestampKey()), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var begin)
        && (App.ServerTime - begin).TotalSeconds < Preferences.GetInt(GetLastBattleSecsDurationKey(), UsualSeconds);

    /// <summary>Restores the mode and squad of the last battle, which "Again" needs after a restart of the game.</summary>
    public static void RecallFight()
    {
        if (Preferences.GetRecord<Fight>(KeyOf("lastBattleFightKey")) is { } fight)
            App.LastFight = (fight.mode, fight.squad);
    }

    public void OnBattleSceneLoaded(PlayData data)
    {
        var network = App.NetworkManager;
        // An offline battle ends with the game, so there is nothing to rejoin.
        if (App.UserProfile == null || network.OfflineMode)
            return;
        (_isFighting, _hasBegun, _isSubscribed, HasAnnounced) = (true, false, false, false);
        // Rejoining keeps the saved start time.
        if (ThereIsOnGoingBattle() && Preferences.GetText(GetLastBattleHostKey()) == network.Address
            && Preferences.GetInt(GetLastBattlePortKey(), NoPort) == network.Port)
            return;
        Preferences.Set(KeyOf("lastBattlePaidKey"), 0);
        Preferences.SetRecord(KeyOf("lastBattleFightKey"), new Fight { mode = App.LastFight.Mode, squad = App.LastFight.Squad });
        Preferences.Set(GetLastBattleSecsDurationKey(), data.GetGameRulesInfo().TimeSeconds);
        Save(network.Address, network.Port, App.ServerTime);
    }

    public void OnMenusLoaded(App.MenusScreen menu) => StartRoutine(Announce());

    public void OnPlayerWithdraw()
    {
        _isFighting = false;
        Save("", NoPort, App.ServerTime.AddHours(-1));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        App.BattleSceneLoaded += OnBattleSceneLoaded;
        App.MenusLoaded += OnMenusLoaded;
    }

    /// <summary>Clears the saved battle when it ends or the player leaves it.</summary>
    protected override void OnFrame()
    {
        if (!_isFighting)
            return;
        // The HUD is created after the map. It isn't kept here, because it would keep the whole battle in memory.
        if (!_isSubscribed && Host.Scenes.Find<GameHud>() is { } hud)
        {
            _isSubscribed = true;
            hud.PlayerWithdrewBattle += OnPlayerWithdraw;
        }
        if (App.NetworkManager.Result != null)
        {
            OnPlayerWithdraw();
        }
        else if (!_hasBegun && App.NetworkManager.ClientState.Started)
        {
            _hasBegun = true;
            Preferences.Set(KeyOf("lastBattlePaidKey"), 1);
        }
    }

    protected override void OnDestroyed()
    {
        App.MenusLoaded -= OnMenusLoaded;
        if (App.IsValid)
            App.BattleSceneLoaded -= OnBattleSceneLoaded;
        base.OnDestroyed();
    }

    private static string KeyOf(string name) => $"{App.UserProfile?.PublicId ?? UniqueId.Empty}-{name}";

    private static void Save(string host, int port, DateTime time)
    {
        Preferences.Set(GetLastBattlePortKey(), port);
        Preferences.Set(GetLastBattleHostKey(), host);
        Preferences.Set(KeyOf("lastBattleServersKey"), Servers);
        Preferences.Set(GetLastBattleTimestampKey(), time.ToString("O", CultureInfo.InvariantCulture));
    }

    private IEnumerator Announce()
    {
        if (Preferences.GetText(GetLastBattleHostKey()).Length > 0 && Preferences.GetText(KeyOf("lastBattleServersKey")) != Servers)
        {
            yield return Wait.Until(() => BattleBrokeOff != null);
            if (IsPaid)
                BattleBrokeOff!.Invoke();
            OnPlayerWithdraw();
        }
        if (ThereIsOnGoingBattle())
        {
            var address = $"{Preferences.GetText(GetLastBattleHostKey())}:{Preferences.GetInt(GetLastBattlePortKey(), NoPort)}";
            yield return Wait.Until(() => BattleReconnectEvent != null);
            BattleReconnectEvent!.Invoke(address);
        }
        HasAnnounced = true;
    }

    /// <summary>The saved mode and squad.</summary>
    private sealed class Fight
    {
        public UniqueId mode;
        public FriendlyBattleParty.Party? squad;
    }
}
