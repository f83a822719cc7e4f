/*
 * Stages a card in a running battle. Act waits for 2.5 s, calls SetUp once to place two enemies
 * before the player, and then starts a round every 9 s: both sides are restored, the player and
 * the first enemy play the card, and 1.6 s later Played lets a page add shots or movement. The
 * nested pages choose the card, the moment of the picture and the energy. A first round at about
 * 2.5 s puts Played at about 4.1 s, so pages with an earlier picture show the card alone.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Gallery.Battle;

/// <summary>Plays one card again and again, by the player and by an enemy in front of him: its effects from both sides.</summary>
internal abstract class CardPage(string card) : BattlePage
{
    private bool _isSetUp;
    /// <summary>
    /// Earliest time of the next round. It starts at 0, so the first round begins as soon as Act
    /// gets past its wait.
    /// </summary>
    private float _next;

    public override string Name => $"cards/{card.ToLowerInvariant().Replace(' ', '-')}";

    public override float ShotAfter => 5;

    /// <summary>Share of energy that both tanks have.</summary>
    protected virtual float Energy => 1;

    protected override void Act(float time, TankController player)
    {
        if (time < 2.5f)
            return;
        // Two enemies have to be present, since SetUp and some pages use the second one.
        var enemies = App.NetworkManager.SpawnedOnClient.Where(tank => tank.Team != player.Team).Take(2).ToList();
        if (!_isSetUp)
            SetUp(player, enemies);
        if (time < _next)
            return;
        _next = time + 9;
        // The name has to match exactly, otherwise First throws. The page's Name is made from the
        // same text: "Frozen Ammo" becomes cards/frozen-ammo.
        var data = GameData.Current.Cards.First(c => c.Name == card);
        foreach (var tank in enemies.Append(player))
        {
            tank.FullRecover();
            // Follows FullRecover so that the page's share is what counts in the end.
            tank.Energy = (int)(tank.MaxEnergy * Energy);
        }
        App.NetworkManager.UsePowerUp(data, player);
        App.NetworkManager.UsePowerUp(data, enemies[0]);
        player.After(1.6f, () => Played(player, enemies));
    }

    /// <summary>Called shortly after the card was played.</summary>
    protected virtual void Played(TankController player, List<TankController> enemies)
    {
    }

    protected static void Shoot(TankController by, TankController at)
    {
        // Registers a hit directly, without a shell in flight. The point lies 2 before the target
        // and 1 above its position, and the normal points back to the shooter. Both tanks must
        // stand apart, or the direction can't be normalized.
        var way = Vector3.Normalize(at.Object.Position - by.Object.Position);
        at.ServerRegisterUserShot(by, by.StandardAmmo, at.Object.Position + Vector3.UnitY - (2 * way), -way, TankController.TankArea.Front);
    }

    private void SetUp(TankController player, List<TankController> enemies)
    {
        _isSetUp = true;
        HoldStill(player);
        var (ahead, side) = (player.FireDirection, Vector3.Cross(Vector3.UnitY, player.FireDirection));
        // The first enemy, 13 ahead, stands mostly sideways; the second, 24 ahead on the other
        // side, faces the player.
        enemies[0].Object.SetPose(player.Object.Position + (ahead * 13) - (side * 4), Maths.LookRotation(side - (0.5f * ahead)));
        enemies[1].Object.SetPose(player.Object.Position + (ahead * 24) + (side * 5), Maths.LookRotation(-ahead));
    }

    public sealed class Shield() : CardPage("Shield")
    {
        public override float ShotAfter => 4.35f;

        protected override void Played(TankController player, List<TankController> enemies)
        {
            // Both hits land on tanks that have played the card. The picture follows about 0.25 s
            // later.
            Shoot(player, enemies[0]);
            Shoot(enemies[1], player);
        }
    }

    public sealed class Nitro() : CardPage("Nitro")
    {
        protected override void Played(TankController player, List<TankController> enemies)
        {
            // Drives for 2 s from about 4.1 s on, so the picture at 5 s shows the tank under way.
            player.MoveDirection(Vector2.UnitY);
            player.After(2, () => player.MoveDirection(Vector2.Zero));
        }
    }

    public sealed class Penetration() : CardPage("Penetration");

    public sealed class FrozenAmmo() : CardPage("Frozen Ammo")
    {
        protected override void Played(TankController player, List<TankController> enemies)
        {
            // Here the shooters are the two tanks that have played the card, the reverse of
            // Shield.
            Shoot(player, enemies[1]);
            Shoot(enemies[0], player);
        }
    }

    public sealed class Recovery() : CardPage("Recovery")
    {
        public override float ShotAfter => 3.3f;

        protected override float Energy => 0.5f;
    }

    public sealed class FullRecovery() : CardPage("Full Recovery")
    {
        public override float ShotAfter => 3.3f;

        protected override float Energy => 0.5f;
    }

    public sealed class RadioJammer() : CardPage("Radio Jammer")
    {
        public override float ShotAfter => 2.85f;
    }

    public sealed class Reconnaissance() : CardPage("Reconnaissance")
    {
        public override float ShotAfter => 4.9f;
    }

    public sealed class Cloak() : CardPage("Cloak")
    {
        public override float ShotAfter => 3;
    }

    public sealed class SupplyDrop() : CardPage("Supply Drop")
    {
        public override float ShotAfter => 6;
    }
}
