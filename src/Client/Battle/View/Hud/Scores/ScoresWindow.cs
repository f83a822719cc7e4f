using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>Scoreboard of a battle. While the player is destroyed it becomes the respawn screen, and after elimination it offers to
/// spectate.</summary>
public sealed partial class ScoresWindow : SlidingPanel
{
    private const float UsualOpenTime = 2;

    /// <summary>Seconds for which buttons ignore input after the player's destruction: he may still be pressing the fire button.</summary>
    private const float FiringTime = 1.8f;

    private readonly Dictionary<short, ScorePlayerData> _data = [];
    private readonly List<ScorePlayerData> _blueScores = [];
    private readonly List<ScorePlayerData> _redScores = [];
    private readonly List<ScorePlayerData> _allScores = [];
    private ScorePlayerData? _localData;
    private bool _initialized;
    private bool _isTeams;
    private bool _timedOut;

    /// <summary>Minimum seconds until it can close; reset by each opening.</summary>
    public float MinimumOpenTime { get; set; }

    /// <summary>Receives the index of the local player's row.</summary>
    public BattleResultsWindow? ResultsWindow { get; set; }

    public ScoreTable Board { get; private set; } = null!;

    [Unused]
    public IReadOnlyList<BattleStatusPlayerInfo> StatusItems => Board.Rows;

    /// <summary>True while the player's tank is destroyed, and this is the respawn or spectate screen.</summary>
    public bool IsBetweenLives => _respawnVisualObject.Active || _spectateVisualObject.Active;

    /// <summary>Height that it covers at the bottom of the screen as the respawn panel; otherwise 0.</summary>
    public float CoveredHeight => IsOpen && IsBetweenLives ? StripHeight + (2 * StripEdge) : 0;

    /// <summary>Set at the end of the match: destroyed players are no longer dimmed.</summary>
    public bool TimedOut
    {
        get => _timedOut;
        set
        {
            _timedOut = value;
            UpdateView();
        }
    }

    /// <summary>Price of an instant respawn in gold; free for the first rank and offline.</summary>
    public static int RespawnCost =>
        App.NetworkManager.OfflineMode || App.UserProfile is null or { Rank.FreeEnergy: true } ? 0 : App.UserProfileData.InstantRespawnCost;

    public void Init()
    {
        if (_initialized || App.NetworkManager.GameRules is not { } rules)
            return;
        _isTeams = rules.IsTeams;
        Board.IsDivided = _teamScorePanel.Active = _isTeams;
        Board.IsByLife = !rules.CanRespawn;
        _initialized = true;
    }

    public void Setup(TankController tank) => _scoreWindowBottomPanelController.Setup(tank);

    /// <summary>Updates the rows, in the order of <paramref name="scores"/>.</summary>
    public void UpdateScores(IReadOnlyList<PlayerScore>? scores)
    {
        if (scores == null)
            return;
        Init();
        UpdateData(scores);
        if (IsOpen)
            UpdateView();
    }

    public void UpdateTeamsScore(string allies, string enemies) =>
        (_battleStatusBlueTeamNumbers.Text, _battleStatusRedTeamNumbers.Text) = (allies, enemies);

    public override void Open()
    {
        MinimumOpenTime = UsualOpenTime;
        base.Open();
        UpdateView();
    }

    public void Refresh()
    {
        _playerHardCurrency.Number = App.UserProfile?.HardCurrency ?? 0;
        _scoreWindowBottomPanelController.Refresh();
    }

    public void SetRespawnVisualConfig(bool isRespawn)
    {
        (_respawnVisualObject.Active, _spectateVisualObject.Active) = (isRespawn, false);
        Arrange(isRespawn);
        _playerHardCurrency.Number = App.UserProfile?.HardCurrency ?? 0;
        Respawn.Offer(RespawnCost);
        _priceNote.Active = Respawn.IsPriceNew;
        _playerHardCurrency.Color = Color.White;
        ShowCloseButton(!isRespawn);
        _scoreWindowBottomPanelController.SetRespawnVisualConfig(isRespawn);
        if (isRespawn)
        {
            foreach (var offer in (IEnumerable<Button>)[Respawn, .. AmmoCards.Cards])
                offer.IgnorePresses(FiringTime);
        }
    }

    public void SetSpectateWindowConfig()
    {
        _respawnVisualObject.Active = false;
        _spectateVisualObject.Active = true;
        Arrange(isBetweenLives: true);
        ShowCloseButton(false);
    }

    public void SetRespawnButtonInteractableState(bool interactable) => Respawn.Interactable = interactable;

    /// <summary>Sets whether pressing beside the scoreboard closes it.</summary>
    public void ShowCloseButton(bool show) => _closebgButton.Active = show;

    public void OpenNoticePanel() => _noticeMessage.ShowMessage(Texts.NotEnoughGold, _noticePanel.Object);

    public void SetHardTextColor(Color color) => _playerHardCurrency.Color = color;

    public void SetLootValues(int soft, int hard, int score, int gas) =>
        (_playerLootSoftCurrency.Number, _playerLootHardCurrency.Number, _playerLootScore.Number, _playerLootGas.Number) =
            (soft, hard, score, gas);

    [Unused]
    public void OnPackPurchaseRequest(AmmoData ammo) => _scoreWindowBottomPanelController.OnPackPurchaseRequest(ammo);

    public void OnPackPurchaseConfirmation(PackItemData pack) => _scoreWindowBottomPanelController.OnPackPurchaseConfirmation(pack);

    public void OnPackPurchaseFail(PackItemData pack) => _scoreWindowBottomPanelController.OnPackPurchaseFail(pack);

    public override void FinishedClosing()
    {
        base.FinishedClosing();
        SetRespawnVisualConfig(false);
        foreach (var row in Board.Rows)
            row.ArrowImage.Active = false;
    }

    protected override bool Leaves(float openTime, bool asked) => asked && openTime >= MinimumOpenTime;

    private void UpdateData(IReadOnlyList<PlayerScore> scores)
    {
        _blueScores.Clear();
        _redScores.Clear();
        _allScores.Clear();
        for (var i = 0; i < scores.Count; i++)
        {
            if (FindEntry(scores[i].PlayerId) is not { } entry)
                continue;
            entry.Score = scores[i];
            _allScores.Add(entry);
        }
        // The local player's team is known only after all entries were read.
        foreach (var entry in _allScores)
            (entry.Team == (_localData?.Team ?? GameTeam.None) ? _blueScores : _redScores).Add(entry);
    }

    /// <summary>Returns a player's entry, also after the player has left. Tanks are replaced after a reconnect, and the local one is
    /// identified a moment later: then the entry is renewed.</summary>
    private ScorePlayerData? FindEntry(short id)
    {
        var (known, tank) = (_data.GetValueOrDefault(id), App.NetworkManager.TankControllerFromId(id));
        if (tank is not { UserProfile: not null } || (known?.Tank == tank && known.LocalPlayer == tank.IsLocalPlayer))
            return known;
        var entry = _data[id] = new ScorePlayerData(id, tank);
        if (entry.LocalPlayer)
            _localData = entry;
        return entry;
    }
}
