/*
 * Passes what happens to the tanks on to the widgets: energy bars, sight, fire controls, cards,
 * feeds and chat. SetLocalPlayer stores the player's team and id, on which colours, flag messages
 * and the life bar depend, and Setup then ties the widgets to a tank and may run again for a new
 * one. Energy bars are looked up by user id, and an event for a player without a bar is skipped.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.View.Hud;

// Events of the tanks, each passed on to the widget that shows it.
public sealed partial class GameHud
{
    /// <summary>Seconds between the explosion of the player's tank and the name of the killer.</summary>
    private const float ExplosionTime = 0.5f;

    /// <summary>
    /// Handed to the minimap in MakeCorners; CreatePowerUpIcon adds to it.
    /// </summary>
    private readonly List<PowerUpMinimapIcon.PowerUpMinimapIconData> _minimapIcons = [];

    /// <summary>Players who joined before the local tank was spawned: their side isn't known until then.</summary>
    private readonly List<TankController> _waitingForSide = [];

    /// <summary>
    /// The key is the user id of the tank's player.
    /// </summary>
    public IReadOnlyDictionary<short, EnergyBar> EnergyBars => _energyBarCanvas.Bars;

    [Unused]
    public IReadOnlyList<PowerUpMinimapIcon.PowerUpMinimapIconData> MinimapIcons => _minimapIcons;

    // The player's own tank.

    public void SetLocalPlayer(TankController tank)
    {
        (_localPlayerTeam, _localPlayerId) = (tank.Team, tank.UserId);
        // The life bar is set up from the energy bar of the same player, so CreateEnergyBar has to
        // come first; without a bar this step is skipped.
        if (_energyBarCanvas.Find(tank.UserId) is { } bar)
            _lifeBar.Setup(bar);
        // Team and id are set above, so the names get the right colour and the player's own
        // arrival is left out. KnowsOwnSide must be true by now: otherwise BattleLogJoinedLeft
        // would add to the list during this loop, and the enumeration would throw.
        foreach (var other in _waitingForSide)
            BattleLogJoinedLeft(other, true);
        _waitingForSide.Clear();
    }

    /// <summary>Connects the HUD with the player's tank. After a reconnection, that is a new one, and nothing of the former one
    /// remains.</summary>
    public void Setup(SceneObject aim, TankController localPlayer)
    {
        // Timers and blindness of the former tank would otherwise stay on the screen.
        _powerUpPanel.Clear();
        UnSetBlind();
        // Restores the revenge icon and the killer's panel from the id that the tank carries, or
        // clears them when no tank is found.
        ShowKiller(_networkManager.TankControllerFromId(localPlayer.WhoKilledMe));
        _sightAim.SetTarget(aim, false);
        _sightAim.SetUp(localPlayer);
        _sightAimFixed.SetUp(localPlayer);
        _scope.Active = true;
        // Removing the handler first keeps it single when Setup runs twice for the same tank;
        // removing one that isn't there does nothing.
        localPlayer.EventSelectedAmmo -= UpdateSelectedAmmo;
        localPlayer.EventSelectedAmmo += UpdateSelectedAmmo;
        // The event reports later choices, so the ammo selected before now is shown by hand.
        UpdateSelectedAmmo(localPlayer.SelectedAmmo);
        _ammoSelector.Setup(localPlayer);
        _battleDeck.Setup(localPlayer);
        // Without a profile the deck is null, and the cards stay as they are.
        SetupBattleDeck(localPlayer.UserProfile?.BattleDeck);
        _scoresWindow.Setup(localPlayer);
        _battleAudio.Player = localPlayer;
    }

    public void UpdateSelectedAmmo(AmmoData ammo) => _gun.ShowAmmo(ammo);

    public void HideAmmoSelector() => _ammoSelector.CloseSelector();

    public void ShowSightAim()
    {
        _sightAim.Show();
        _scope.Active = true;
    }

    public void HideSightAim()
    {
        _sightAim.Hide();
        _scope.Active = false;
    }

    /// <summary>The object that the gun points at, or null.</summary>
    public SceneObject? AimingAt() => _sightAim.Hit.Collider is { Destroyed: false } collider ? collider.Object : null;

    /// <summary>
    /// Keeps the hit for AimingAt, which treats a destroyed collider as no target.
    /// </summary>
    public void UpdateRaycastHit(in RayHit hit) => _sightAim.Hit = hit;

    public void ResetAim() => _sightAim.SetAimToTarget();

    public void HitMe(float angle)
    {
        _hitEffect.Hit();
        _hitDirection.PointTo(angle);
    }

    /// <summary>
    /// Damage above zero marks a hit, and zero marks a blocked shot. The bar of the target is
    /// emphasised in both cases.
    /// </summary>
    public void ShowHit(short userId, int damage)
    {
        _sightAim.MarkHit(damage > 0 ? HitMark.Kind.Hit : HitMark.Kind.Blocked);
        _energyBarCanvas.Find(userId)?.EmphasiseOwnHit();
    }

    public void UpdateReload(float reload, int oldShells, int shells, int maxShells, bool canFire)
    {
        _gun.ShowReload(reload, shells, maxShells, canFire);
        // Sounds when a shell was added: from 2 to 3 it plays, while from 3 to 2, after a shot, it
        // stays silent.
        if (oldShells < shells)
            _battleAudio.PlayReloadSound();
    }

    public void UpdateCharge(float charge, bool canFire) => _gun.ShowCharge(charge, canFire);

    public void ShowShotButton() => _gun.Show();

    public void HideShotButton() => _gun.Hide();

    public void SetHoldActive(bool holdFire) => _gun.ShowHold(holdFire);

    public void ShowScopeButton() => _scopeButton.Active = true;

    public void HideScopeButton() => _scopeButton.Active = false;

    /// <summary>
    /// Keeps the view and the sound of the scope in step, so change the scope through this method.
    /// </summary>
    public void UpdateScope(bool active, int level, int maxLevel)
    {
        _scope.Show(active, level, maxLevel);
        _battleAudio.ToggleScope(active);
    }

    public void FireSoundEffect() => _battleAudio.TankFiredEffect();

    public void RefuseShot() => _battleAudio.PlayRefused();

    public void PlayPickUpItemSound() => _battleAudio.PlayPickUpItem();

    /// <summary>
    /// Hides the energy bars as a whole. The time goes to the icon in the panel and doesn't end the
    /// blindness; the bars return with UnSetBlind.
    /// </summary>
    public void SetBlind(AmmoData ammo, float time)
    {
        _energyBarCanvas.Active = false;
        _powerUpPanel.AmmoSkillStarted(ammo, time);
    }

    public void UnSetBlind() => _energyBarCanvas.Active = true;

    /// <summary>
    /// A value of passed above zero is for an effect that began earlier, so that its icon doesn't
    /// start from the full time.
    /// </summary>
    public void StartPowerUpPanel(PowerUpData data, float time, float passed = 0) =>
        _powerUpPanel.PowerUpStarted(data, time, passed);

    public void FinishPowerUpPanel(PowerUpData data) => _powerUpPanel.PowerUpEnded(data);

    public void ShowSkill(SkillData skill, int times) => _powerUpPanel.ShowSkill(skill, times);

    public void CreatePowerUpIcon(SceneObject target, Picture? icon, bool friendly) => _minimapIcons.Add(new(target, icon, friendly));

    // Power-up cards.

    public void SetupBattleDeck(IReadOnlyList<PowerUpCardData?>? deck)
    {
        // Null means that no deck is known and differs from an empty list, which is passed on.
        if (deck != null)
            _battleDeck.Fill(deck);
    }

    /// <summary>
    /// Also ends a placement in progress, which would otherwise still let the player play the card.
    /// </summary>
    public void DeactivatePowerUpButton()
    {
        _battleDeck.CloseDeckAndDeactivateButton();
        _powerUpPlacement.Active = false;
    }

    public void ConfirmPowerUpActivation(int slot, bool activated, float time) => _battleDeck.Confirm(slot, activated, time);

    /// <summary>Shows the card at the energy bar of the player who used it.</summary>
    public void PowerUpCardEnergyBar(short userId, UniqueId cardId, SceneObject powerUp)
    {
        _energyBarCanvas.Find(userId)?.SetPowerUpCard(cardId, powerUp);
        // The effect is tied to a card of the deck only for the player's own power-up; for others,
        // the energy bar is enough.
        if (userId == _localPlayerId && powerUp.Get<PowerUpControllerBase>() is { } effect)
            _battleDeck.AttachEffect(cardId, effect);
    }

    // Energy bars above the tanks.

    public void CreateEnergyBar(
        short userId, string nick, string clanName, FlagData? flag, SkillData? skill, SceneObject tank, int energy) =>
        _energyBarCanvas.Add(userId, nick, clanName, flag, skill, tank, energy);

    public void SetTeam(short userId, GameTeam team) => _energyBarCanvas.Find(userId)?.SetTeam(team);

    [Unused]
    public void SetEnergyAwaysVisible(short userId) => _energyBarCanvas.Find(userId)?.VisibleThroughWalls = true;

    [Unused]
    public void SetEneryBarsObserver(SceneObject observer)
    {
        foreach (var bar in EnergyBars.Values)
            bar.SetObserver(observer);
    }

    public void SetEnergyBarOffset(short userId, Vector3 offset) => _energyBarCanvas.Find(userId)?.SetOffset(offset);

    /// <summary>
    /// Moves the bars of the other players: the one of userId is left out.
    /// </summary>
    public void SetAllEnergyBarOffset(short userId, Vector3 offset)
    {
        foreach (var (id, bar) in EnergyBars)
        {
            if (id != userId)
                bar.SetOffset(offset);
        }
    }

    /// <summary>
    /// Writes to each bar, so an earlier icon disappears when the killer changes.
    /// </summary>
    public void SetEnergyBarsRevengeIcon(short userId)
    {
        foreach (var (id, bar) in EnergyBars)
            bar.SetRevengeIcon(id == userId);
    }

    public void ShowKiller(TankController? killer)
    {
        // Without a killer, -1 is compared with the ids, which removes the icon from the bars.
        SetEnergyBarsRevengeIcon(killer?.UserId ?? -1);
        _scoresWindow.Killer.Show(killer);
    }

    public void PlayCritical(short userId) => _energyBarCanvas.Find(userId)?.PlayCriticalAnim();

    public void ShowEnergyBar(short userId) => _energyBarCanvas.Find(userId)?.Show();

    public void HideEnergyBar(short userId) => _energyBarCanvas.Find(userId)?.Hide();

    [Unused]
    public void HideAllEnergyBars()
    {
        foreach (var bar in EnergyBars.Values)
            bar.Hide();
    }

    public void RemoveEnergyBar(short userId) => _energyBarCanvas.Remove(userId);

    public void UpdateEnergyBar(short userId, int energy)
    {
        // Without an energy bar the life bar isn't updated either, since it takes its values
        // together with that bar.
        if (_energyBarCanvas.Find(userId) is not { } bar)
            return;
        bar.SetEnergy(energy);
        if (userId == _localPlayerId)
            _lifeBar.ShowEnergy(bar, energy);
    }

    // Kill feed and other news of the match.

    public void BattleLogKilled(TankController killer, TankController victim, TankController? assistant)
    {
        // The plus sign goes inside the assistant's colour. With killer Ann, assistant Bob and
        // victim Cid, the line reads Ann + Bob, the deed, Cid; without an assistant, an empty
        // coloured piece takes Bob's place.
        var helped = assistant == null ? $"<color=\"#{TeamsColor.AlliesHex}\"></color>" : Colored(assistant, " + ");
        if (killer.IsLocalPlayer)
            _sightAim.MarkHit(HitMark.Kind.Destroyed);
        // Fills just the killer's panel on the scoreboard; the revenge icon changes in ShowKiller.
        if (victim.IsLocalPlayer)
            _scoresWindow.Killer.Show(killer);
        string deed = assistant == null ? Texts.Destroyed : Texts.DestroyedTogether;
        _killFeed.AddLine($"{Colored(killer)}{helped} <size=30>{deed}</size> {Colored(victim)}");
    }

    /// <summary>Players who have left may no longer have a team.</summary>
    public void BattleLogJoinedLeft(TankController tank, bool joined)
    {
        // Arrivals wait until the own side is known, as Colored couldn't tell allies from enemies
        // before. SetLocalPlayer sends them through here again. Departures are shown at once.
        if (joined && !_networkManager.KnowsOwnSide)
            _waitingForSide.Add(tank);
        else if (tank.UserId != _localPlayerId)
            _joinLeftFeed.AddLine($"{Colored(tank)} <size=30>{(joined ? Texts.Joined : Texts.Left)}</size>");
    }

    /// <summary>Hits aren't shown in the feed.</summary>
    public void BattleLogHit(string who, string target) { }

    public void ShowKillFeed() => _killFeed.Active = true;

    public void HideKillFeed() => _killFeed.Active = false;

    public void SetupChat(InGameChatController controller)
    {
        _chat.Setup(controller);
        // The button follows the clock, so that it doesn't appear alone while the clock is hidden.
        _chat.Button.Active = _clock.IsShown;
    }

    /// <summary>
    /// Called by the quick chat when a phrase is chosen, and sent under the local player's id.
    /// </summary>
    public void SendMessage(InGameChatController.InGameChatMessageType type) => _chat.Say(_localPlayerId, type);

    public void ChatButtonPressed() => _chat.Toggle();

    public void ShowAccolade(KillAccolades accolade, int score, string message) => _accoladesManager.ShowAccolade(accolade, score, message);

    public void EnableAccolade() => _accoladesManager.Enabled = true;

    public void DisableAccolade() => _accoladesManager.Enabled = false;

    /// <summary>
    /// Takes the team of the thief, whereas the two methods below take the team of the flag. Hence
    /// the opposite comparison: an enemy thief means that the own flag is gone.
    /// </summary>
    public void FlagStolen(GameTeam thief) => _flagsPanel.Stolen(isOwn: thief != _localPlayerTeam);

    public void FlagDropped(GameTeam flag) => _flagsPanel.Dropped(isOwn: flag == _localPlayerTeam);

    public void FlagReturned(GameTeam flag, bool captured) => _flagsPanel.Returned(isOwn: flag == _localPlayerTeam, captured);

    public void RecoverFlagTipState(bool show) => _flagsPanel.ShowTip(show);

    /// <summary>The nickname is escaped, since it could contain markup.</summary>
    private string Colored(TankController tank, string before = "")
    {
        // Any team other than the player's gets the enemy colour. The text in before isn't
        // escaped, so pass only fixed text there; a missing nickname gives an empty name.
        var color = tank.Team == _localPlayerTeam ? TeamsColor.AlliesHex : TeamsColor.EnemysHex;
        return $"<color=\"#{color}\">{before}{Markup.Escape(tank.UserProfile?.Nickname ?? "")}</color>";
    }
}
