using System.Collections;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Shop;
using Duskroll.Social.Linking;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Players.Windows;

/// <summary>Changes the player's name and flag, with a preview on a banner. New players must choose a name.</summary>
public sealed partial class EditNameTutorialWindow : ProfileWindow
{
    private const float FlashTime = 0.1f;
    private const float FlashSpeed = 20;

    private FlagData? _flagData;
    private bool _showedNicknameChangePopUp;
    private float _flashed = FlashTime;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Name and flag").Add(new UIScreen { Windows = { this } });

    /// <summary>The entered name, or null when it isn't valid.</summary>
    private string? ChosenName => PlayerName.Read(_inputField.Text);

    private bool IsNameChanged => ChosenName is { } name && name != App.UserProfile?.Nickname;

    /// <summary>True when the name has changed and no free change is left.</summary>
    private bool HasToPay => App.UserProfile is { AvaiableNicknameChanges: < 1 } && IsNameChanged && NicknameChangeBuyable != null;

    private static PackItemData? NicknameChangeBuyable =>
        App.Packs.FirstOrDefault(static pack => pack.ClaimablesFactories.OfType<NicknameFactoryData>().Any());

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.ShowScreen(menus.Take<EditNameTutorialWindow>().Screen);
    }

    /// <summary>Enqueues the window for new players.</summary>
    public static void Ask()
    {
        if (App.UserProfile is { EditUserTutorialDone: false } && App.ScreenManager is { } menus)
            menus.EnqueueWindow(menus.Take<EditNameTutorialWindow>(), WindowPriority.High1);
    }

    public override void Show()
    {
        var profile = App.UserProfile;
        var isFirst = profile is { EditUserTutorialDone: false };
        // The first name is mandatory.
        Screen.AllowEscape = _frame.Bar.CanGoBack = !isFirst;
        _showedNicknameChangePopUp = false;
        _inputField.Text = isFirst ? SocialExtension.ProposeName() : profile?.Nickname ?? "";
        _messageWarning.Active = false;
        base.Show();
        SetFlag(profile?.CountryFlag);
        _flags.Chosen = _flagData;
        _flags.Show();
        _banner.Unroll();
        if (isFirst)
            EditWithKeyboard();
    }

    public void SetFlag(FlagData? flagData)
    {
        _flagData = flagData;
        (_banner.Flag, _country.Text) = (flagData?.Sprite, flagData?.Title ?? "");
    }

    /// <summary>Saves a valid name and the flag. Warns before the last free change is used.</summary>
    public void PressedOk()
    {
        if (App.UserProfile is not { } profile)
            return;
        if (ChosenName == null)
        {
            _messageWarning.Active = true;
            _flashed = 0;
            Refresh();
            EditWithKeyboard();
            return;
        }
        // Enter doesn't start a purchase.
        if (HasToPay)
            return;
        if (!_showedNicknameChangePopUp && profile.AvaiableNicknameChanges == 1 && IsNameChanged)
        {
            _showedNicknameChangePopUp = true;
            Refresh();
            return;
        }
        ApplyName();
        profile.CountryFlag = _flagData;
        if (!profile.EditUserTutorialDone)
        {
            profile.EditUserTutorialDone = true;
            Analytics.EditUserTutorialDone();
        }
        Back();
    }

    public void ApplyName()
    {
        if (ChosenName is { } name)
            App.UserProfile?.Nickname = name;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_flashed >= FlashTime)
            return;
        _flashed += Clock.UnscaledDelta;
        _messageWarning.Color = _flashed >= FlashTime ? Look.Bad : Color.Lerp(Look.Bad, Color.White, MathF.Sin(FlashSpeed * _flashed));
    }

    /// <summary>Shows whether the name can be chosen; called after each key press, too.</summary>
    protected override void Refresh(LocalProfile profile)
    {
        var (text, isOk, changes) = (_inputField.Text, ChosenName != null, profile.AvaiableNicknameChanges);
        _rank.Picture = profile.Rank.Sprite;
        _name.Text = text.Trim();
        _letters.Text = $"{text.Length} / {PlayerName.MaxLength}";
        _messageWarning.Text = DescribeFault(text);
        _messageWarning.Active &= !isOk;
        _isWrong.Active = _messageWarning.Active;
        _changes.Active = !_messageWarning.Active;
        var isLast = _showedNicknameChangePopUp && changes == 1 && IsNameChanged;
        _changes.Text = isLast ? Texts.LastChange : changes > 0 ? Texts.ChangesLeft.GetLocalized($"{changes}") : Texts.NoChangesLeft;
        _changes.Color = isLast ? Look.AmberLight : Look.Muted;
        (_okButton.Active, _iapOkButton.Active) = (!HasToPay, HasToPay);
        if (HasToPay)
            ShowPrice(NicknameChangeBuyable!.CreatePackItem());
    }

    /// <summary>Focuses the field, except on a phone, where the on-screen keyboard would cover the window.</summary>
    private void EditWithKeyboard()
    {
        if (!Device.IsPhone)
            _inputField.Edit();
    }

    private static string DescribeFault(string text) =>
        PlayerName.Read(text) != null ? ""
        : text.Trim().Equals(PlayerName.Placeholder, StringComparison.Ordinal) ? Texts.NeedToChangeName
        : PlayerName.IsTooShort(text) ? Texts.NameTooShort
        : Texts.NameUnreadable;

    /// <summary>Shows the price in real money where payments are possible, otherwise in gold.</summary>
    private void ShowPrice(PackItemData.Item pack)
    {
        if (App.Store.GetSellingCurrency(pack) == Store.Currency.Iap)
            _iapOkButton.ShowMoney(App.Store.GetPrice(pack.StoreInfo.IapId));
        else
            _iapOkButton.ShowPrice(Store.Currency.Hard, App.Store.GetPrice(pack));
    }

    /// <summary>Buys another name change. Skips the warning about the last change, since the player has just paid for it.</summary>
    private IEnumerator? PressedBuyNicknameIap()
    {
        if (NicknameChangeBuyable?.CreatePackItem() is not { } pack)
            return null;
        return App.Store.Purchase(pack, null, App.Store.GetSellingCurrency(pack)).Then(_ => _showedNicknameChangePopUp = true);
    }

    private void ChooseFlag(FlagData flag)
    {
        FlyingGain.Show(_flags.Items.FirstOrDefault(item => item.FlagData == flag) ?? (Widget)_flags, flag.Sprite!, 1, _banner);
        SetFlag(flag);
        _banner.Unroll(FlightTime);
    }
}
