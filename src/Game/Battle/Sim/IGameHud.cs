using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Shop;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Sim;

/// What the battle tells its overlay. Operations that name a player do nothing when that player has no energy bar.
public interface IGameHud
{
    /// Seconds without a sign of the player; whoever sees one sets it to 0.
    float LimitTime { get; set; }

    // The match.

    void SetupChat(InGameChatController controller);

    void SetGameRules(GameRulesInfo rules);

    void SetUpWaitingPanel(ModeData mode);

    void ShowGameTime();

    /// Seconds left; more than the match is long while it waits to begin.
    void UpdateGameTime(int time);

    void UpdateTeamsScore(int teamA, int teamB);

    /// The score table, best first.
    void UpdateScores(IReadOnlyList<PlayerScore> scores);

    void SetPing(int milliseconds);

    /// The match is over.
    void ShowTimeOut();

    void SetEndGameReward(EndGameReward reward);

    void ShowTournamentFeedback(UniqueId tournamentId, bool victory);

    void DisableCanvas();

    void EnableCanvas();

    // The local player.

    void SetLocalPlayer(TankController tank);

    /// Binds the sight to the aim, and ammo, deck and scores to the tank.
    void Setup(SceneObject aim, TankController localPlayer);

    void SetScoreWindowLoot(int soft, int hard, int score, int gas);

    void UpdateReload(float reload, int oldShells, int shells, int maxShells, bool canFire);

    void UpdateCharge(float charge, bool canFire);

    void SetHoldActive(bool holdFire);

    void FireSoundEffect();

    /// The trigger was pulled, and the gun isn't loaded.
    void RefuseShot();

    void UpdateRaycastHit(in RayHit hit);

    void ShowSightAim();

    void HideSightAim();

    void ResetAim();

    void UpdateScope(bool active, int level, int maxLevel);

    /// The player was hit from that angle to the aim, in degrees.
    void HitMe(float angle);

    /// A shot of the player hit that tank; one that was blocked did no damage.
    void TellHit(short userId, int damage);

    void SetBlind(AmmoData ammo, float time);

    void UnSetBlind();

    void HideShotButton();

    void HideScopeButton();

    void HideAmmoSelector();

    void ShowRespawnWindow(float totalTime);

    /// Seconds left.
    void UpdateRespawnCountDown(float remaining);

    void HideRespawnWindow();

    void ShowSpectateWindow();

    /// Watches the others from now on.
    void SpectateGame();

    // Energy bars above the tanks, by player id.

    void CreateEnergyBar(short userId, string nick, string clanName, FlagData? flag, SkillData? skill, SceneObject tank, int energy);

    void SetTeam(short userId, GameTeam team);

    void ShowEnergyBar(short userId);

    void HideEnergyBar(short userId);

    void RemoveEnergyBar(short userId);

    void UpdateEnergyBar(short userId, int energy);

    void SetEnergyBarOffset(short userId, Vector3 offset);

    /// For every bar but that player's.
    void SetAllEnergyBarOffset(short userId, Vector3 offset);

    /// Marks that player's bar and no other; -1 marks none.
    void SetEnergyBarsRevengeIcon(short userId);

    void PlayCritical(short userId);

    // What happens.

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

    void StartPowerUpPanel(PowerUpData data, float time);

    void FinishPowerUpPanel(PowerUpData data);

    /// How many times over the skill of the player's tank acts now.
    void ShowSkill(SkillData skill, int times);

    void PlayPickUpItemSound();

    void OnPackPurchaseConfirmation(PackItemData pack);

    void OnPackPurchaseFail(PackItemData pack);

    void OnInstantRespawnAnswered(bool granted, int price);
}
