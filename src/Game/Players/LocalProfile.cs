using System.Globalization;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Server;
using Duskroll.Services.Ads;
using Duskroll.Shop;

namespace Duskroll.Players;

/// <summary>The signed-in player's profile: the server's last data, plus what has happened since. Each profile that the server sends
/// creates a new instance. Rules for rewards are in <see cref="Gains"/>. Events are only raised when a value has really changed.</summary>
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

    /// <summary>Raised when the player's tech points change, or those of the equipped tank.</summary>
    public event Action? TechPointsChanged;

    public event Action? MilitaryTokenChanged;

    public event Action? NicknameChanged;

    public event Action? AvaiableNicknameChanged;

    public event Action? FlagChanged;

    public override int Revision =>
        base.Revision + Inventory.Revision + ConsumableInventory.Revision + Orders.Revision + Discounts.Revision;

    /// <summary>The account's private id. Whoever knows it can sign in, so it must never be logged.</summary>
    public UniqueId Id { get; set => Change(ref field, value); }

    public new IData Data { get; }

    /// <summary>True when an external sign-in is linked to the account.</summary>
    public bool AccountSynced { get; set => Change(ref field, value); }

    /// <summary>Names of the linked sign-in services.</summary>
    public IReadOnlyCollection<string> LinkedServices { get; set => Change(ref field, value); } = [];

    public DateTime RegisterDate { get; set => Change(ref field, value); }

    public DateTime LastPayTime { get; set => Change(ref field, value); }

    /// <summary>The server's estimate of what the player has spent.</summary>
    public string? estimatedExpenseDollars { get; set => Change(ref field, value); }

    public string? maxSinglePayment { get; set => Change(ref field, value); }

    public DateTime LastLoginDate { get; set => Change(ref field, value); }

    public DateTime LastVipLoginDate { get; set => Change(ref field, value); }

    /// <summary>Days since the previous login.</summary>
    public int DaysSinceLastPlayed { get; set => Change(ref field, value); }

    /// <summary>Reward of the weekend activity for the last battle.</summary>
    public int RewardsNumber { get; set => Change(ref field, value); }

    /// <summary>True when the player was removed from a battle for inactivity, until the next screen has said so.</summary>
    public bool IsOnHook { get; set => Change(ref field, value); }

    public int luckyTicket { get; set => Change(ref field, value); }

    /// <summary>Charge of the lucky draw's engine. When it is full, the next draw wins a rare prize.</summary>
    public int engine { get; set => Change(ref field, value); }

    /// <summary>Negative when the player has a debt.</summary>
    public int SoftCurrency
    {
        get => _softCurrency;
        set => SetCurrency(ref _softCurrency, value, SoftCurrencyChanged, static (game, gain) => game.NotificaSoftCurrencyReward(gain));
    }

    /// <summary>Negative when the player has a debt.</summary>
    public int HardCurrency
    {
        get => _hardCurrency;
        set => SetCurrency(ref _hardCurrency, value, HardCurrencyChanged, static (game, gain) => game.NotificaDiamondGetReward(gain));
    }

    /// <summary>Points for the tech tree of any tank. Each tank also has its own points.</summary>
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

    /// <summary>Each new name uses up one change.</summary>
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

    /// <summary>Returns whether another player was signed in before. A new player's first battle comes before his account, so its profile
    /// has no id.</summary>
    public bool IsOtherThan(LocalProfile? former) => former != null && former.Id != UniqueId.Empty && former.Id != Id;

    public int TotalTechPoints => TechPoints + EquippedTankTechPoints;

    public UniqueId EquippedTankId => EquippedTank?.UniqueId ?? UniqueId.Empty;

    public int EquippedTankTechPoints => EquippedTank?.TechPoints ?? 0;

    /// <summary>New players see no ads.</summary>
    public bool CanShowAds => Stats.Battles > 0;

    public bool CanShowXsollaPurchase => Region.Id.ToUpperInvariant() == "RU";

    /// <summary>Lists the profile's values for logs, optionally without the private id.</summary>
    public string GetFieldsString(bool hideId) =>
        GetFieldsString()
            + string.Create(
                CultureInfo.InvariantCulture,
                $", Id={(hideId ? UniqueId.Empty : Id)}, SoftCurrency={SoftCurrency}, HardCurrency={HardCurrency}, Energy={Energy}, "
                + $"NextEnergyTime={NextEnergyTime}, TutorialDone={TutorialDone}, CustomsTutorialDone={CustomsTutorialDone}, "
                + $"EditUserTutorialDone={EditUserTutorialDone}, Inventory={Inventory}, Orders={Orders}");

    public override string ToString() => $"{nameof(LocalProfile)} [{GetFieldsString(false)}]";

    /// <summary>Format "P" omits the private id.</summary>
    public string ToString(string? format) => format switch
    {
        null or "" => ToString(),
        "P" or "p" => $"{nameof(LocalProfile)} [{GetFieldsString(true)}]",
        _ => throw new FormatException("Unsupported format"),
    };

    /// <summary>Notifies the player of a gain, unless the currency has no subscribers.</summary>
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
