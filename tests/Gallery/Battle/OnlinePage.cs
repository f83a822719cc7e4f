/*
 * Plays a battle against a room server that lives in the same process and advances with the page's
 * frames. Make signs in, reads an account from a file, lets Prepare change it and creates a room
 * with one seat for it. RoomStepper then steps the room and connects the client when the port is
 * known, while a driver calls Act. Derived pages override Prepare and Act, and can use Fight as a
 * ready-made step; here Act is empty, so the tank gets no orders.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shell;
using Duskroll.Tests.Rooms;

namespace Duskroll.Gallery.Battle;

/// <summary>A battle on a room server with a latency of 150 ms, as a distant player experiences it.</summary>
internal class OnlinePage : GalleryPage
{
    private const string Token = "gallery";

    public override string Name => "battle/online";

    public override float ShotAfter => 16;

    /// <summary>The room server of the battle.</summary>
    protected Room? Room { get; private set; }

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        // Room, transport and simulated line share this time source, so they keep pace with each
        // other even if the page runs faster or slower than real time.
        var time = scene.Host.Clock.Source;
        var account = Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "newcomer.json")))!;
        account.publicId = App.UserProfile!.PublicId;
        // Comes after sign-in and before the seat is made, so an override can change both
        // App.UserProfile and the account that the room receives.
        Prepare(account);
        var play = GameData.Current.Plays.First(play => play.Mode.GameMode == GameMode.DeathMatch);
        App.ScreenOverlay.FadeTime = 0;
        App.NetworkManager.AccessToken = Token;
        App.NetworkManager.Transport =
            () => new PoorLine(new UdpTransport(time), time) { Jitter = TimeSpan.FromMilliseconds(15), Loss = 0.02f };
        // The token must equal the one given to the network manager above.
        var seat = new MatchSeat(UniqueId.Generate(), account) { AccessToken = Token };
        Room = new Room(play.UniqueId, [seat], [], new AcceptingAccounts(), time, seed: 1);
        scene.Host.Scenes.Lasting.Add(new RoomStepper(Room));
        scene.Host.Scenes.Lasting.Add(new BattlePage.Driver { Acts = Act });
    }

    /// <summary>Prepares the player's account.</summary>
    protected virtual void Prepare(UserProfile account)
    {
    }

    /// <summary>Called in each frame of the battle.</summary>
    protected virtual void Act(float time, TankController player)
    {
    }

    /// <summary>Drives towards the nearest enemy and fires.</summary>
    protected static void Fight(TankController player)
    {
        player.Host.Scenes.Find<InputController>()!.Enabled = false;
        var place = player.Object.Position;
        if (App.NetworkManager.SpawnedOnClient.Where(tank => tank.Team != player.Team && tank.IsAlive)
            .MinBy(tank => Vector3.Distance(tank.Object.Position, place)) is not { } target)
            return;
        var way = target.Object.Position - place;
        player.TurretAngle((MathF.Atan2(way.X, way.Z) * Maths.ToDegrees) - player.Object.Angles.Y);
        // Closes in to 18 units and then stops. Firing needs less than 45 units and a clear hit,
        // so in between it can shoot on the move.
        player.MoveDirection(way.Length() > 18 ? Vector2.UnitY : Vector2.Zero);
        player.FireButtonState(way.Length() < 45 && player.FireHitsTank(player.FireDirection));
    }

    /// <summary>Steps the room together with the page, whose clock may not run in real time.</summary>
    private sealed class RoomStepper(Room room) : Component
    {
        private bool _isConnected;

        protected override void OnFrame()
        {
            room.Step();
            // The port is a task; waiting for its completion keeps Result from blocking the frame,
            // which would also stop the room's steps.
            if (_isConnected || !room.Port.IsCompleted)
                return;
            _isConnected = true;
            App.NetworkManager.Connect("127.0.0.1", room.Port.Result);
        }

        protected override void OnDestroyed() => room.Dispose();
    }
}
