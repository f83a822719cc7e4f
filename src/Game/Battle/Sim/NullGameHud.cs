/*
 * Lets the simulation report to a HUD unconditionally, even where no player watches: each method
 * accepts its arguments and does nothing. LimitTime is the only member that returns a value, so
 * callers can't learn anything else from it. The members are virtual, so a subclass overrides just
 * the ones it cares about and inherits silence for the rest. A method added to IGameHud without a
 * default body needs an empty one here, too, or this class no longer compiles.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Shop;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Sim;

/// <summary>Null object for battles without a HUD.</summary>
public class NullGameHud : Component, IGameHud
{
    /// <summary>
    /// Shared instance, also used as a marker: Item.Dress compares the network manager's HUD with
    /// it and skips the visuals of items on a match. An instance of a subclass is a different
    /// object, so with such a HUD items do look for their visuals.
    /// </summary>
    public static readonly NullGameHud Instance = new();

    /// <summary>
    /// Discards what is written and reads as 0. A caller that adds 0.5 to it twice still reads 0,
    /// not 1, so time without input never builds up here.
    /// </summary>
    public virtual float LimitTime
    {
        get => 0;
        set { }
    }

    public virtual void SetupChat(InGameChatController controller) { }

    public virtual void SetGameRules(GameRulesInfo rules) { }

    public virtual void SetUpWaitingPanel(ModeData mode) { }

    public virtual void ShowGameTime() { }

    public virtual void UpdateGameTime(int time) { }

    public virtual void UpdateTeamsScore(int teamA, int teamB) { }

    public virtual void UpdateScores(IReadOnlyList<PlayerScore> scores) { }

    public virtual void SetPing(int milliseconds) { }

    public virtual void ShowTimeOut() { }

    public virtual void SetEndGameReward(EndGameReward reward) { }

    public virtual void ShowTournamentFeedback(UniqueId tournamentId, bool victory) { }

    public virtual void DisableCanvas() { }

    public virtual void EnableCanvas() { }

    public virtual void SetLocalPlayer(TankController tank) { }

    public virtual void Setup(SceneObject aim, TankController localPlayer) { }

    public virtual void SetScoreWindowLoot(int soft, int hard, int score, int gas) { }

    public virtual void UpdateReload(float reload, int oldShells, int shells, int maxShells, bool canFire) { }

    public virtual void UpdateCharge(float charge, bool canFire) { }

    public virtual void SetHoldActive(bool holdFire) { }

    public virtual void FireSoundEffect() { }

    public virtual void RefuseShot() { }

    public virtual void UpdateRaycastHit(in RayHit hit) { }

    public virtual void ShowSightAim() { }

    public virtual void HideSightAim() { }

    public virtual void ResetAim() { }

    public virtual void UpdateScope(bool active, int level, int maxLevel) { }

    public virtual void HitMe(float angle) { }

    public virtual void ShowHit(short userId, int damage) { }

    public virtual void SetBlind(AmmoData ammo, float time) { }

    public virtual void UnSetBlind() { }

    public virtual void HideShotButton() { }

    public virtual void HideScopeButton() { }

    public virtual void HideAmmoSelector() { }

    public virtual void ShowRespawnWindow(float totalTime) { }

    public virtual void UpdateRespawnCountDown(float remaining) { }

    public virtual void HideRespawnWindow() { }

    public virtual void ShowSpectateWindow() { }

    public virtual void SpectateGame() { }

    /// <summary>
    /// Creates no bar, so no player id ever has one. The methods below that take an id may
    /// therefore ignore it, as the interface demands for a player without a bar.
    /// </summary>
    public virtual void CreateEnergyBar(
        short userId, string nick, string clanName, FlagData? flag, SkillData? skill, SceneObject tank, int energy)
    {
    }

    public virtual void SetTeam(short userId, GameTeam team) { }

    public virtual void ShowEnergyBar(short userId) { }

    public virtual void HideEnergyBar(short userId) { }

    public virtual void RemoveEnergyBar(short userId) { }

    public virtual void UpdateEnergyBar(short userId, int energy) { }

    public virtual void SetEnergyBarOffset(short userId, Vector3 offset) { }

    public virtual void SetAllEnergyBarOffset(short userId, Vector3 offset) { }

    public virtual void SetEnergyBarsRevengeIcon(short userId) { }

    /// <summary>
    /// Null, for a killer who has left the match, needs no check, since the argument isn't touched.
    /// </summary>
    public virtual void ShowKiller(TankController? killer) { }

    public virtual void PlayCritical(short userId) { }

    public virtual void ShowAccolade(KillAccolades accolade, int score, string message) { }

    public virtual void BattleLogJoinedLeft(TankController tank, bool joined) { }

    public virtual void BattleLogHit(string who, string target) { }

    public virtual void BattleLogKilled(TankController killer, TankController victim, TankController? assistant) { }

    public virtual void FlagStolen(GameTeam thief) { }

    public virtual void FlagDropped(GameTeam flag) { }

    public virtual void FlagReturned(GameTeam flag, bool captured) { }

    public virtual void RecoverFlagTipState(bool show) { }

    public virtual void DeactivatePowerUpButton() { }

    public virtual void ConfirmPowerUpActivation(int slot, bool activated, float time) { }

    public virtual void PowerUpCardEnergyBar(short userId, UniqueId cardId, SceneObject powerUp) { }

    public virtual void CreatePowerUpIcon(SceneObject target, Picture? icon, bool friendly) { }

    /// <summary>
    /// The default of passed is taken from the type through which the call is made, so it must
    /// equal the one in IGameHud. With 0 in both, StartPowerUpPanel(data, 10) means a boost that
    /// has just begun, whether called through the interface or this class.
    /// </summary>
    public virtual void StartPowerUpPanel(PowerUpData data, float time, float passed = 0) { }

    public virtual void FinishPowerUpPanel(PowerUpData data) { }

    public virtual void ShowSkill(SkillData skill, int times) { }

    public virtual void PlayPickUpItemSound() { }

    public virtual void OnPackPurchaseConfirmation(PackItemData pack) { }

    public virtual void OnPackPurchaseFail(PackItemData pack) { }

    public virtual void OnInstantRespawnAnswered(bool granted, int price) { }
}
