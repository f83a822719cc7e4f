/*
 * Builds a playable battle in memory for the overlay's tests and advances it step by step. The
 * constructor enters the host's scope, then sets up the user, the network manager, the camera and
 * the map, and creates the overlay last, since it is given the rules made before. Tests then place
 * tanks, let time pass and look at the overlay. The manager and the user are reached through App,
 * so a battle must be disposed to leave its scope.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Tests.Battle.Hud;

/// <summary>An offline battle without a server, with its overlay. The camera looks north from the map's centre.</summary>
internal sealed class SeenBattle : IDisposable
{
    private static readonly TankDesign _design = new() { Hull = { Width = 3, Height = 1.5f, Length = 5 } };

    private readonly Host.Scope _entered;
    /// <summary>
    /// The id of the next tank. Ids count up from 0 in the order of placing, and tests use them in
    /// their scores.
    /// </summary>
    private short _nextId;

    public SeenBattle(GameMode mode = GameMode.DeathMatch, int battles = 5, Action<LocalProfile>? prepare = null)
    {
        _entered = Host.Enter();
        User = new LocalProfile(App.UserProfileData, UniqueId.Generate(), UniqueId.Generate(), default, default)
        {
            Nickname = "Ada", TutorialFinished = true, AmmoTutorialFinished = true, Stats = new Profile.BattleStats { Battles = battles },
        };
        User.EquippedAmmoDatas = [Ammo("Fire").CreateItem(), null, null];
        // Runs when the user exists, but before the camera, the map and the overlay do. Whatever
        // the overlay should find at its creation is added here.
        prepare?.Invoke(User);
        App.UserProfile = User;
        // A report without values would end in a space, which Trim removes.
        Host.Get<Analytics.Reports>().Reported += (name, values) => Reports.Add($"{name} {string.Join(" ", values)}".Trim());
        Manager.OfflineMode = true;
        Manager.ClientState = new ClientState();
        Manager.GameRules = new GameRulesInfo(mode, 60, 0);
        var camera = Host.Scenes.Current.Add(new Camera { FieldOfView = 60 });
        camera.Object.Tag = Camera.MainTag;
        camera.Object.Position = new Vector3(0, 2, 0);
        // The picture has 480 pixels for 120 units, which makes 4 pixels to a unit.
        Host.Scenes.Current.Add(new MapInfo
        {
            MinimapImage = Picture.FromSvg(
                "<svg xmlns='http://www.w3.org/2000/svg' width='480' height='480'><rect width='480' height='480'/></svg>"),
            MapSize = new(120, 120), ConquestRadius = 28,
        });
        Manager.GameHud = Hud = Host.Scenes.Current.Add(new GameHud());
        Hud.SetGameRules(Manager.GameRules);
        Player.Step();
    }

    public Player Player { get; } = new();

    public Host Host => Player.Host;

    public GameHud Hud { get; }

    public LocalProfile User { get; }

    public TankNetworkManager Manager => App.NetworkManager;

    public List<string> Reports { get; } = [];

    /// <summary>Finds a control of the overlay by its object's name.</summary>
    public T Get<T>(string name) where T : Component => Hud.Object.Find(name)!.Get<T>()!;

    public static AmmoData Ammo(string name) => GameData.Current.Ammo.First(a => a.Name == name);

    /// <summary>
    /// The player's tank takes the profile of User, so name and clan have no effect on it.
    /// </summary>
    public TankController Place(Vector3 position, GameTeam team = GameTeam.A, bool isPlayer = false, string? name = null, string clan = "")
    {
        var data = new TankData { BaseAttributes = Battlefield.Attributes, Tier = 3 };
        var profile = isPlayer
            ? User
            : new Profile(App.UserProfileData, UniqueId.Empty) { Nickname = name ?? $"Tank {_nextId}", ClanName = clan };
        var tank = TankTemplate.Make(_design, data.Mass);
        // The default name above used the same number, as the id is raised only here: the first
        // tank is "Tank 0" with id 0.
        tank.UserProfile = new BattleProfile(_nextId++, profile, team);
        tank.Tank = data.CreateItem();
        tank.OfflineLocalPlayer = isPlayer;
        tank.Object.SetPose(position, Quaternion.Identity);
        tank.Reset();
        Manager.AddToClient(tank);
        Host.Scenes.Current.Add(tank);
        // Placing a tank takes two steps of battle time.
        Player.Step(2);
        return tank;
    }

    /// <summary>
    /// There are 50 steps to a second, so 0.1 seconds are 5 steps. Rounding keeps a product just
    /// below a whole number from losing a step.
    /// </summary>
    public void Pass(float seconds) => Player.Step((int)MathF.Round(seconds * 50));

    public void Dispose()
    {
        // The scope is left first, while the player that holds the host still exists.
        _entered.Dispose();
        Player.Dispose();
    }
}
