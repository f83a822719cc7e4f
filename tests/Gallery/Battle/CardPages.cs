/*
 * Shows cards in the hand and support cards on the field. DeckPage prepares an account with three
 * cards, waits in Act until the hand is at rest and then calls Play once, which PlacementPage
 * overrides to pick another card. SupportCardPage needs no hand: it arranges the enemies in front
 * of the player and plays its card through the NetworkManager, once per page. Its nested pages
 * differ in card, caster, place and time of the picture.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Gallery.Battle;

/// <summary>The player's hand of cards: one is active, one needs a target, one is recharging.</summary>
internal class DeckPage : OnlinePage
{
    private bool _hasPlayed;

    public override string Name => "battle/deck";

    protected override void Prepare(UserProfile account)
    {
        // The order matters, as Play picks by index: 0 is Shield and 1 is Airstrike. Each name has
        // to exist, otherwise First throws.
        var cards = new[] { "Shield", "Airstrike", "Cloak" }.Select(
            name => GameData.Current.Cards.First(card => card.Name == name).UniqueId).ToList();
        (account.battleDeck, account.cardCollection, account.finishedChestsTutorial) =
            ([.. cards], cards.ToDictionary(id => id, _ => 2), true);
        // Comes last, so that the profile is set up from the changed account.
        App.InitializeUserProfile(account);
    }

    protected override void Act(float time, TankController player)
    {
        // Tried again on each call until the deck exists, is open and its first card has stopped
        // moving.
        if (_hasPlayed || player.Host.Scenes.Find<GameplayBattleDeck>() is not { Opened: true } deck || deck.Cards[0].IsMoving)
            return;
        _hasPlayed = true;
        Play(deck);
    }

    protected virtual void Play(GameplayBattleDeck deck) => deck.Choose(0);
}

/// <summary>Choosing the target of an airstrike.</summary>
internal sealed class PlacementPage : DeckPage
{
    public override string Name => "battle/placement";

    public override float ShotAfter => 11;

    protected override void Play(GameplayBattleDeck deck) => deck.Choose(1);
}

/// <summary>A support card in an offline battle, played by the player or against him.</summary>
internal abstract class SupportCardPage(string card, float shotAfter, bool isTaken = false, bool isAtEnemy = false) : BattlePage
{
    /// <summary>Position where the support arrives, relative to the tank that called it.</summary>
    private float _ahead, _aside;

    private bool _done;

    /// <summary>
    /// The suffix keeps a page apart from the one that shows the same card played by the player.
    /// </summary>
    public override string Name => $"cards/{card.ToLowerInvariant().Replace(' ', '-')}{(isTaken ? "-taken" : "")}";

    /// <summary>
    /// The card is played at about 2.5 s, so the picture comes about half a second more than
    /// shotAfter later.
    /// </summary>
    public override float ShotAfter => 3 + shotAfter;

    protected override void Act(float time, TankController player)
    {
        if (time < 2.5f || _done)
            return;
        _done = true;
        HoldStill(player);
        // The list is needed for access by index: isTaken uses the first enemy and isAtEnemy the
        // second, so two should be there.
        var (ahead, enemies) = (player.FireDirection, App.NetworkManager.SpawnedOnClient.Where(tank => tank.Team != player.Team).ToList());
        // With three enemies the distances are 14, 18 and 22 and the side offsets -5, 0 and 5. The
        // second thus stands straight ahead of the player.
        for (var i = 0; i < enemies.Count; i++)
            enemies[i].Object.Position =
                player.Object.Position + (ahead * (14 + (4 * i))) + (Vector3.Cross(Vector3.UnitY, ahead) * (5 * (i - 1)));
        var caster = isTaken ? enemies[0] : player;
        caster.Energy /= 2;
        // The direction is the player's even if an enemy is the caster. An isAtEnemy card ignores
        // the offsets.
        var place = isAtEnemy
            ? enemies[1].Object.Position
            : caster.Object.Position + (ahead * _ahead) + (Vector3.Cross(Vector3.UnitY, ahead) * _aside);
        App.NetworkManager.UsePowerUp(GameData.Current.Cards.First(c => c.Name == card), caster, place);
    }

    public sealed class Drone() : SupportCardPage("Drone", 5.95f);

    public sealed class Turret : SupportCardPage
    {
        /// <summary>
        /// Sets the offsets to 7 ahead and 4 to the side, so the turret doesn't arrive on top of
        /// the player. A nested class may write these private fields.
        /// </summary>
        public Turret() : base("Gun Turret", 5.95f) => (_ahead, _aside) = (7, -4);
    }

    public sealed class TurretFalling() : SupportCardPage("Gun Turret", 1.9f, isTaken: true);

    public sealed class Helicopter() : SupportCardPage("Helicopter", 3.4f, isAtEnemy: true);

    public sealed class Airstrike() : SupportCardPage("Airstrike", 3.2f, isAtEnemy: true);

    public sealed class AirstrikeTaken() : SupportCardPage("Airstrike", 2, isTaken: true);

    public sealed class Seeker() : SupportCardPage("Seeker", 1.2f);

    public sealed class Extermination() : SupportCardPage("Extermination", 4.4f);

    public sealed class DamageZone() : SupportCardPage("Damage Zone", 2);

    public sealed class RepairZone() : SupportCardPage("Repair Zone", 2);

    public sealed class RepairZoneTaken() : SupportCardPage("Repair Zone", 2, isTaken: true);

    public sealed class FieldWorkshop() : SupportCardPage("Field Workshop", 2);

    public sealed class FireRateZone() : SupportCardPage("Fire Rate Zone", 2);
}
