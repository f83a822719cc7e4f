using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Shop;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Sim;

/// <summary>The battle's HUD. Methods with a player id are ignored when that player has no energy bar.</summary>
public interface IGameHud
{
    /// <summary>Seconds without input from the player; reset to 0 by each sign of activity.</summary>
    float LimitTime { get; set; }

    // The match.

    void SetupChat(InGameChatController controller);

    void SetGameRules(GameRulesInfo rules);

    void SetUpWaitingPanel(ModeData mode);

    void ShowGameTime();

    /// <summary>Seconds left. While the match waits to begin, the value exceeds its length.</summary>
    void UpdateGameTime(int time);

    void UpdateTeamsScore(int teamA, int teamB);

    /// <summary>The score table, sorted, the best first.</summary>
    void UpdateScores(IReadOnlyList<PlayerScore> scores);

    void SetPing(int milliseconds);

    /// <summary>Called when the match has ended.</summary>
    void ShowTimeOut();

    void SetEndGameReward(EndGameReward reward);

    void ShowTournamentFeedback(UniqueId tournamentId, bool victory);

    void DisableCanvas();

    void EnableCanvas();

    // The local player.

    void SetLocalPlayer(TankController tank);

    /// <summary>Binds the sight, ammo selector, deck and scores to the player's tank.</summary>
    void Setup(SceneObject aim, TankController localPlayer);

    void SetScoreWindowLoot(int soft, int hard, int score, int gas);

    void UpdateReload(float reload, int oldShells, int shells, int maxShells, bool canFire);

    void UpdateCharge(float charge, bool canFire);

    void SetHoldActive(bool holdFire);

    void FireSoundEffect();

    /// <summary>Feedback for firing while the gun is still loading.</summary>
    void RefuseShot();

    void UpdateRaycastHit(in RayHit hit);

    void ShowSightAim();

    void HideSightAim();

    void ResetAim();

    void UpdateScope(bool active, int level, int maxLevel);

    /// <summary>Shows the direction of a hit on the player: angle relative to the aim, in degrees.</summary>
    void HitMe(float angle);

    /// <summary>Feedback for a hit by the player; damage is 0 when it was blocked.</summary>
    void ShowHit(short userId, int damage);

    void SetBlind(AmmoData ammo, float time);

    void UnSetBlind();

    void HideShotButton();

    void HideScopeButton();

    void HideAmmoSelector();

    void ShowRespawnWindow(float totalTime);

    /// <summary>Seconds until the respawn.</summary>
    void UpdateRespawnCountDown(float remaining);

    void HideRespawnWindow();

    void ShowSpectateWindow();

    /// <summary>Switches to spectator mode.</summary>
    void SpectateGame();

    // Energy bars above the tanks, by player id.

    void CreateEnergyBar(short userId, string nick, string clanName, FlagData? flag, SkillData? skill, SceneObject tank, int energy);

    void SetTeam(short userId, GameTeam team);

    void ShowEnergyBar(short userId);

    void HideEnergyBar(short userId);

    void RemoveEnergyBar(short userId);

    void UpdateEnergyBar(short userId, int energy);

    void SetEnergyBarOffset(short userId, Vector3 offset);

    /// <summary>For all players except this one.</summary>
    void SetAllEnergyBarOffset(short userId, Vector3 offset);

    /// <summary>Marks this player as the target of a revenge, and no other; -1 for none.</summary>
    void SetEnergyBarsRevengeIcon(short userId);

    /// <summary>Shows who destroyed the player, and marks him as the target of a revenge; null when he has left the match.</summary>
    void ShowKiller(TankController? killer);

    void PlayCritical(short userId);

    // Accolades, the kill feed and the flags.

    void ShowAccolade(KillAccolades accolade, int score, string message);

    void BattleLogJoinedLeft(TankController tank, bool joined);

    void BattleLogHit(string who, string target);

    void BattleLogKilled(TankController killer, TankController victim, TankController? assistant);

    void FlagStolen(GameTeam thief);

    void FlagDropped(GameTeam flag);

    void FlagReturned(GameTeam flag, bool captured);

    void RecoverFlagTipState(bool show);

    // Cards, pickups and packs.

    void DeactivatePowerUpButton();

    void ConfirmPowerUpActivation(int slot, bool activated, float time);

    void PowerUpCardEnergyBar(short userId, UniqueId cardId, SceneObject powerUp);

    void CreatePowerUpIcon(SceneObject target, Picture? icon, bool friendly);

    /// <summary>Shows a boost of <paramref name="time"/> seconds, of which some may have passed already.</summary>
    void StartPowerUpPanel(PowerUpData data, float time, float passed = 0);

    void FinishPowerUpPanel(PowerUpData data);

    /// <summary>Shows the stack count of the player's active skill.</summary>
    void ShowSkill(SkillData skill, int times);

    void PlayPickUpItemSound();

    void OnPackPurchaseConfirmation(PackItemData pack);

    void OnPackPurchaseFail(PackItemData pack);

    void OnInstantRespawnAnswered(bool granted, int price);
}
