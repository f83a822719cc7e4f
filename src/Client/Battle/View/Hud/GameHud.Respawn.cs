/*
 * Opens and closes the scoreboard and runs what it offers between lives: the respawn countdown,
 * instant respawn, pack purchases and spectating. ShowRespawnWindow starts the wait after a death,
 * UpdateRespawnCountDown feeds it the remaining time, and HideRespawnWindow ends it. Paid actions
 * take two steps: a Try method checks the balance and sends a request, and hard currency is
 * deducted only where the server's answer is handled. ShowSpectateWindow prepares spectating, and
 * SpectateGame then hides the battle controls.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Cameras;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Hud;

// Scoreboard and respawn.
public sealed partial class GameHud
{
    /// <summary>Remaining seconds below which an instant respawn is no longer offered.</summary>
    private const int LastSeconds = 5;

    private float _lastTotalTime = 10;
    /// <summary>
    /// Blocks a second request while one is open. A refusal or the next ShowRespawnWindow clears
    /// it; a grant leaves it set.
    /// </summary>
    private bool _respawnAsked;

    public void ShowBattleStatus() => ShowBattleStatus(0);

    private void ShowBattleStatus(float delay)
    {
        _scoresWindow.Active = true;
        // A window that is still closing passes this check and is opened again. One that is fully
        // open returns, so the sound isn't repeated and its delay stays.
        if (_scoresWindow is { IsOpen: true, IsClosing: false })
            return;
        _scoresWindow.SlideDelay = delay;
        _scoresWindow.Open();
        _battleAudio.PlayPopUpOpen();
    }

    public void HideBattleStatus()
    {
        if (_scoresWindow is not { IsOpen: true, IsClosing: false })
            return;
        _scoresWindow.Close();
        _battleAudio.PlayPopUpClose();
    }

    /// <summary>While the scoreboard closes, another press has no effect.</summary>
    public void ToggleBattleStatus()
    {
        if (_scoresWindow.IsOpen)
            HideBattleStatus();
        else
            ShowBattleStatus();
        _scoresWindow.Refresh();
    }

    public void UpdateScores(IReadOnlyList<PlayerScore> scores) => _scoresWindow.UpdateScores(scores);

    public void ShowRespawnWindow(float totalTime)
    {
        _respawnAsked = false;
        _scoresWindow.Refresh();
        _scoresWindow.RespawnCountDown.Number = (int)totalTime;
        _gameTimeScoreButton.Interactable = false;
        _scoresWindow.SetRespawnVisualConfig(true);
        ShowBattleStatus(ExplosionTime);
        DeactivatePowerUpButton();
        _lastTotalTime = 10;
    }

    public void UpdateRespawnCountDown(float remaining)
    {
        var now = remaining + 0.5f;
        // The sound plays when the rounded-up number changes. With 3.6 s left, now is 4.1 and 5 is
        // shown; at 3.4 s it is 3.9 and 4 is shown, so it ticks. As ShowRespawnWindow resets the
        // last value to 10, a countdown starting at 5 s (5.5, shown as 6) ticks on its first
        // update.
        if (MathF.Ceiling(now) != MathF.Ceiling(_lastTotalTime))
            _battleAudio.PlayCountdownTime();
        _lastTotalTime = now;
        _scoresWindow.RespawnCountDown.Number = (int)MathF.Ceiling(now);
        // The last seconds of the match, 5 included, block a respawn that costs something; a free
        // one isn't affected here.
        if (_currentMatchTime is > 0 and <= LastSeconds && Scores.ScoresWindow.RespawnCost > 0)
            _scoresWindow.SetRespawnButtonInteractableState(false);
    }

    public void HideRespawnWindow()
    {
        _battleAudio.PlayRespawn();
        HideBattleStatus();
        _gameTimeScoreButton.Interactable = true;
        _battleDeck.ActivateButton();
    }

    /// <summary>Requests an instant respawn. It is paid once per death, and only while the server is connected.</summary>
    public void TryInstantRespawn()
    {
        if (_respawnAsked || LocalPlayerTank is not { IsDead: true, DontRespawn: false }
            || _networkManager.ClientState.Status != ClientState.StatusType.Connected)
            return;
        // A free respawn skips the balance check, and a balance equal to the cost passes it.
        if (Scores.ScoresWindow.RespawnCost is > 0 and var cost && App.UserProfile?.HardCurrency < cost)
        {
            _scoresWindow.SetHardTextColor(new Color(1, 0, 0));
            _scoresWindow.OpenNoticePanel();
            if (App.Store.Sells(PackItemData.PackCategory.HardCurrency))
                _scoresWindow.Respawn.OfferStore();
            return;
        }
        // Returning here leaves _respawnAsked false, so a later press runs all the checks again.
        if (_scoresWindow.Respawn.AsksFirst())
            return;
        _respawnAsked = true;
        _scoresWindow.SetRespawnButtonInteractableState(false);
        _scoresWindow.SetHardTextColor(Color.White);
        _networkManager.SendServerInstantRespawn();
    }

    /// <summary>Pays only when the server has granted the respawn; otherwise the player can try again.</summary>
    public void OnInstantRespawnAnswered(bool granted, int price)
    {
        if (!granted)
        {
            _respawnAsked = false;
            _scoresWindow.SetRespawnButtonInteractableState(true);
            return;
        }
        // The price comes with the answer, so the deduction doesn't depend on RespawnCost staying
        // the same after the request.
        App.UserProfile?.HardCurrency -= price;
        Analytics.InstantRespawn(price);
    }

    public void TryPurchasePack(PackItemData pack)
    {
        // Without a profile the comparison is false and nothing is sent. The balance stays
        // untouched until OnPackPurchaseConfirmation.
        if (App.UserProfile?.HardCurrency >= PriceOf(pack))
            _networkManager.SendServerPurchasePack(pack);
    }

    public void OnPackPurchaseConfirmation(PackItemData pack)
    {
        _scoresWindow.Refresh();
        if (App.UserProfile is { } player)
            player.HardCurrency -= PriceOf(pack);
        if (pack.Category is PackItemData.PackCategory.Ammo or PackItemData.PackCategory.AmmoDiscount)
        {
            _scoresWindow.OnPackPurchaseConfirmation(pack);
            UpdateAmmo();
        }
        Analytics.ItemPurchased(pack.CreateItem(), true, null);
    }

    /// <summary>
    /// No currency is given back, since sending the request took none.
    /// </summary>
    public void OnPackPurchaseFail(PackItemData pack)
    {
        _scoresWindow.Refresh();
        if (pack.Category is PackItemData.PackCategory.Ammo or PackItemData.PackCategory.AmmoDiscount)
        {
            _scoresWindow.OnPackPurchaseFail(pack);
            UpdateAmmo();
        }
        Analytics.ItemPurchased(pack.CreateItem(), false, null);
    }

    public void UpdateAmmo()
    {
        _ammoSelector.Refresh();
        _scoresWindow.Refresh();
    }

    public void ShowSpectateWindow()
    {
        // DisableCanvas has closed the scoreboard once the match is decided, and going on would
        // open it again.
        if (_isDecided)
            return;
        // The player was already watching when the connection was lost.
        if (_spectator.Active)
        {
            SpectateGame();
            return;
        }
        _gameTimeScoreButton.Interactable = false;
        _scoresWindow.Refresh();
        _scoresWindow.SetSpectateWindowConfig();
        DeactivatePowerUpButton();
        ShowBattleStatus(ExplosionTime);
        if (Host.Scenes.Find<SpectatorController>() is { } spectator)
            _spectator.Prepare(spectator);
    }

    public void SpectateGame()
    {
        // Checked before any change, so without a controller in the scene the HUD stays as it is.
        if (Host.Scenes.Find<SpectatorController>() is not { } spectator)
            return;
        _spectator.Begin(spectator, _localPlayerTeam);
        (_joystick.Active, _lifeBar.Active, _ammoSelector.Active, _battleDeck.Active) = (false, false, false, false);
        HideShotButton();
        HideScopeButton();
        HideSightAim();
        HideBattleStatus();
        // Lifts the lock set by ShowSpectateWindow, so the scoreboard can be opened while
        // watching.
        _gameTimeScoreButton.Interactable = true;
    }

    public void MoveToNextSpectator() => _spectator.MoveToNext();

    public void MoveToPrevSpectator() => _spectator.MoveToPrev();

    private static int PriceOf(PackItemData pack) => pack.CreateItem().StoreInfo.HardCurrency.Value;
}
