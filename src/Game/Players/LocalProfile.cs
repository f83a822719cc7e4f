using System.Globalization;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Server;
using Duskroll.Services.Ads;
using Duskroll.Shop;

namespace Duskroll.Players;

/// <summary>The signed-in player as his game shows him: what the server told of his account last, and what he has done since. Each profile
/// that it tells builds a new one. <see cref="Gains"/> says what a gain brings, for the account, too. Windows and managers listen to the
/// events; each is raised only when the value really changed.</summary>
public sealed partial class LocalProfile : Profile, Store.IBuyer, MetagameHandlerClient.IUser, AdsManager.IUserProfile
{
    private int _softCurrency;
    private int _hardCurrency;
    private int _techPoints;
    private int _militaryToken;
    private int _avaiableNicknameChanges;

    public LocalProfile(IData data, UniqueId id, UniqueId publicId, UniqueId clanIdContributingTo, DateTime lastClanContribution)
        : base(data, publicId)
    {
        Id = id;
        ClanIdContributingTo = clanIdContributingTo;
        LastClanMissionContributionDate = lastClanContribution;
        Data = data;
        Inventory = new Inventory(new InventoryItemComparer());
        var comparer = new ClaimableComparer(Inventory.Comparer);
        Orders = new Store.OrderCollection(comparer);
        _obstacles = new PurchaseObstacles(this, comparer);
        _adsPlacementStates = [.. data.AdsPlacements.Select(placement => new AdsManager.PlacementState(placement))];
    }

    public event Action? SoftCurrencyChanged;

    public event Action? HardCurrencyChanged;

    /// <summary>Also raised when the equipped tank's own points changed.</summary>
    public event Action? TechPointsChanged;

    public event Action? MilitaryTokenChanged;

    public event Action? NicknameChanged;

    public event Action? AvaiableNicknameChanged;

    public event Action? FlagChanged;

    public override int Revision =>
        base.Revision + Inventory.Revision + ConsumableInventory.Revision + Orders.Revision + Discounts.Revision;

    /// <summary>The private account id. Only this profile and the server's client know it; it belongs in no log.</summary>
    public UniqueId Id { get; set => Change(ref field, value); }

    public new IData Data { get; }

    /// <summary>Whether the account is linked to a social sign-in.</summary>
    public bool AccountSynced { get; set => Change(ref field, value); }

    /// <summary>The services at which he has a sign-in that leads to the account.</summary>
    public IReadOnlyCollection<string> LinkedServices { get; set => Change(ref field, value); } = [];

    public DateTime RegisterDate { get; set => Change(ref field, value); }

    public DateTime LastPayTime { get; set => Change(ref field, value); }

    /// <summary>What the server guesses that the player spent.</summary>
    public string? estimatedExpenseDollars { get; set => Change(ref field, value); }

    public string? maxSinglePayment { get; set => Change(ref field, value); }

    public DateTime LastLoginDate { get; set => Change(ref field, value); }

    public DateTime LastVipLoginDate { get; set => Change(ref field, value); }

    /// <summary>Whole days since the login before this one.</summary>
    public int DaysSinceLastPlayed { get; set => Change(ref field, value); }

    /// <summary>What the player's last battle earned in the weekend activity.</summary>
    public int RewardsNumber { get; set => Change(ref field, value); }

    /// <summary>Set when the player was taken out of a battle for standing still; the next screen tells it.</summary>
    public bool IsOnHook { get; set => Change(ref field, value); }

    public int luckyTicket { get; set => Change(ref field, value); }

    /// <summary>How far the lucky draw's engine is.</summary>
    public int engine { get; set => Change(ref field, value); }

    /// <summary>It can fall below zero: a debt.</summary>
    public int SoftCurrency
    {
        get => _softCurrency;
        set => SetCurrency(ref _softCurrency, value, SoftCurrencyChanged, static (game, gain) => game.NotificaSoftCurrencyReward(gain));
    }

    /// <summary>It can fall below zero: a debt.</summary>
    public int HardCurrency
    {
        get => _hardCurrency;
        set => SetCurrency(ref _hardCurrency, value, HardCurrencyChanged, static (game, gain) => game.NotificaDiamondGetReward(gain));
    }

    /// <summary>The points that pay for the tech tree of any tank; each tank has its own beside them.</summary>
    public int TechPoints
    {
        get => _techPoints;
        set => Set(ref _techPoints, value, TechPointsChanged);
    }

    public int MilitaryToken
    {
        get => _militaryToken;
        set => Set(ref _militaryToken, value, MilitaryTokenChanged);
    }

    public int AvaiableNicknameChanges
    {
        get => _avaiableNicknameChanges;
        set => Set(ref _avaiableNicknameChanges, value, AvaiableNicknameChanged);
    }

    /// <summary>A new name uses up one change.</summary>
    public override string Nickname
    {
        set
        {
            var former = Nickname;
            base.Nickname = value;
            if (Nickname == former)
                return;
            _avaiableNicknameChanges--;
            AvaiableNicknameChanged?.Invoke();
            NicknameChanged?.Invoke();
        }
    }

    public override FlagData? CountryFlag
    {
        set
        {
            var former = CountryFlag;
            base.CountryFlag = value;
            if (CountryFlag != former)
                FlagChanged?.Invoke();
        }
    }

    public bool HasDebt => SoftCurrency < 0 || HardCurrency < 0;

    public int TotalTechPoints => TechPoints + EquippedTankTechPoints;

    public UniqueId EquippedTankId => EquippedTank?.UniqueId ?? UniqueId.Empty;

    public int EquippedTankTechPoints => EquippedTank?.TechPoints ?? 0;

    /// <summary>Advertisements are for players who know the game.</summary>
    public bool CanShowAds => Stats.Battles > 0;

    public bool CanShowXsollaPurchase => Region.Id.ToUpperInvariant() == "RU";

    /// <summary>The account's fields, with or without the private id.</summary>
    public string GetFieldsString(bool hideId) =>
        GetFieldsString()
            + string.Create(
                CultureInfo.InvariantCulture,
                $", Id={(hideId ? UniqueId.Empty : Id)}, SoftCurrency={SoftCurrency}, HardCurrency={HardCurrency}, Energy={Energy}, "
                + $"NextEnergyTime={NextEnergyTime}, TutorialDone={TutorialDone}, CustomsTutorialDone={CustomsTutorialDone}, "
                + $"EditUserTutorialDone={EditUserTutorialDone}, Inventory={Inventory}, Orders={Orders}");

    public override string ToString() => $"{nameof(LocalProfile)} [{GetFieldsString(false)}]";

    /// <summary>The format "P" leaves the private id out.</summary>
    public string ToString(string? format) => format switch
    {
        null or "" => ToString(),
        "P" or "p" => $"{nameof(LocalProfile)} [{GetFieldsString(true)}]",
        _ => throw new FormatException("Unsupported format"),
    };

    /// <summary>A gain is shown to the player, but only while somebody follows the currency at all.</summary>
    private void SetCurrency(ref int field, int value, Action? changed, Action<IGameEventsController, int> show)
    {
        var gain = value - field;
        Change(ref field, value);
        if (gain == 0 || changed == null)
            return;
        changed();
        if (gain > 0 && App.GameEvents is { } game)
            show(game, gain);
    }

    private void Set<T>(ref T field, T value, Action? changed)
    {
        if (Change(ref field, value))
            changed?.Invoke();
    }
}
