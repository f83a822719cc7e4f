/*
 * Puts one skill to work in a battle so that a screenshot can show it. SkillPage waits 2.5
 * seconds, prepares the player's tank and one enemy in a single step, and then works the fire
 * button on each further call of Act. OnlineSkillPage instead writes the skill into the account
 * before the battle and leaves the rest to Fight. The nested classes supply a skill name and
 * numbers, and two of them also override a member.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Gallery.Battle;

/// <summary>A skill in action on the player's tank, which faces an enemy: it starts with a share of its energy, fires or waits, and takes
/// hits.</summary>
internal abstract class SkillPage(string skill, float energy = 1, bool fires = true, int taken = 0) : BattlePage
{
    /// <summary>
    /// Set after the first SetUp, so the skill, the energy and the repeating timer are applied once
    /// although Act keeps being called.
    /// </summary>
    private bool _done;

    public override string Name => NameOf(skill);

    public override float ShotAfter => 8;

    /// <summary>
    /// Lower-cases the name and turns spaces into hyphens: "Big Bore" gives "skills/big-bore".
    /// OnlineSkillPage uses it too, so both kinds of page are named alike.
    /// </summary>
    internal static string NameOf(string skill) => $"skills/{skill.ToLowerInvariant().Replace(' ', '-')}";

    protected override void Act(float time, TankController player)
    {
        if (time < 2.5f)
            return;
        if (!_done)
            SetUp(player);
        _done = true;
        // The button is down only while the tank can fire, so it is released after a shot and
        // pressed anew once the next one is ready.
        player.FireButtonState(fires && player.CanFire);
    }

    protected virtual void SetUp(TankController player)
    {
        HoldStill(player);
        player.AddSkill(GameData.Current.Skills.First(s => s.Name == skill));
        // The share is cut down to a whole number: 0.3 of a maximum of 255 is 76.5 and becomes 76.
        player.Energy = (int)(energy * player.MaxEnergy);
        var enemy = App.NetworkManager.SpawnedOnClient.First(tank => tank.Team != player.Team);
        enemy.Object.Position = player.Object.Position + (player.FireDirection * 20);
        // Counted from the setup at about 2.5 seconds, the rounds come near 3, 5 and 7 seconds,
        // before the screenshot at 8. The enemy is restored each time, so the player's shots do
        // not use it up.
        player.Every(0.5f, 2, () =>
        {
            enemy.FullRecover();
            if (taken > 0)
                player.InflictDamage(taken, enemy, new ShotDamageSource(player.StandardAmmo));
        });
    }

    public sealed class BigBore() : SkillPage("Big Bore");

    public sealed class BurningTips() : SkillPage("Burning Tips");

    public sealed class Cornered() : SkillPage("Cornered", energy: 0.3f);

    public sealed class DugIn() : SkillPage("Dug In", taken: 50);

    public sealed class FarEars() : SkillPage("Far Ears");

    public sealed class FieldRepairs() : SkillPage("Field Repairs", energy: 0.3f, fires: false);

    public sealed class FirstStrike() : SkillPage("First Strike");

    public sealed class Getaway() : SkillPage("Getaway", energy: 0.3f);

    public sealed class Grudge() : SkillPage("Grudge");

    public sealed class HotStreak() : SkillPage("Hot Streak");

    public sealed class IdleHands() : SkillPage("Idle Hands", energy: 0.3f, fires: false);

    public sealed class LongHands() : SkillPage("Long Hands")
    {
        protected override void SetUp(TankController player)
        {
            // The base setup adds the skill first, so the tank has it when the card is used.
            base.SetUp(player);
            App.NetworkManager.UsePowerUp(GameData.Current.Cards.First(card => card.Name == "Nitro"), player);
        }
    }

    public sealed class QuickLoader() : SkillPage("Quick Loader");

    public sealed class RadioSilence() : SkillPage("Radio Silence");

    public sealed class SecondWind() : SkillPage("Second Wind", taken: 9999)
    {
        /// <summary>
        /// The first hit comes near 3 seconds and the next near 5, so the screenshot falls between
        /// them.
        /// </summary>
        public override float ShotAfter => 4;
    }

    public sealed class SlowBurn() : SkillPage("Slow Burn");

    public sealed class SteadyAim() : SkillPage("Steady Aim");

    public sealed class ThickSkin() : SkillPage("Thick Skin", taken: 10);
}

/// <summary>A skill that plays cards, which only works on a room server: the player's tank looks for a fight.</summary>
internal abstract class OnlineSkillPage(string skill, float shotAfter) : OnlinePage
{
    public override string Name => SkillPage.NameOf(skill);

    public override float ShotAfter => shotAfter;

    protected override void Prepare(UserProfile account)
    {
        // Nodes may carry no skill, hence the null check. First throws if no tech tree holds the
        // skill, so the name must match the game data exactly.
        var tank = GameData.Current.Tanks.First(tank => tank.TechTreeInfo.AllNodes.Any(node => node.Skill?.Name == skill));
        var node = tank.TechTreeInfo.AllNodes.First(node => node.Skill?.Name == skill);
        account.activeTankId = tank.UniqueId;
        // The account owns just this tank, with the node listed as an upgrade and also chosen as
        // the skill. Its tankId has to agree with activeTankId.
        account.duroz = [new()
        {
            tankId = tank.UniqueId, partsLevels = new(), techUpgrades = [new() { upgradeId = node.UniqueId }], techSkill = node.UniqueId,
        }];
        App.InitializeUserProfile(account);
        App.UserProfile!.TutorialFinished = true;
    }

    protected override void Act(float time, TankController player) => Fight(player);

    public sealed class HeadStart() : OnlineSkillPage("Head Start", 9);

    public sealed class Reflex() : OnlineSkillPage("Reflex", 24);

    public sealed class TrophyHunter() : OnlineSkillPage("Trophy Hunter", 30);
}
