using System.Collections;
using System.Globalization;
using Duskroll.Core.Languages;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Server.Windows;
using Duskroll.Services;
using Duskroll.Social;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>What the player can change about the game itself. All works at once; the own tank shows how the picture gets better.</summary>
public sealed partial class OptionsWindow : ProfileWindow
{
    /// <summary>How long a quality has to please before it is kept.</summary>
    private const float TrialTime = 5;

    private const float NoticeTime = 2;

    private static readonly GarageCamera.Framing _besideOptions = new(
        new(0.2f, 0, 0), -5.5f, Step: new(0.66f, -0.04f), Yaw: 212, Width: 32);

    public OptionsWindow() => LeavesGroundFree = true;

    /// <summary>In its own screen it takes the place of the one before.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Options").Add(new UIScreen { Windows = { this } });

    public override void Show()
    {
        base.Show();
        GarageTankSelectController.Current?.Framed = _besideOptions;
    }

    public override void Dismiss()
    {
        base.Dismiss();
        GarageTankSelectController.Current?.HasPanels = false;
    }

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(-80, 0));

    protected override void OnEnabled()
    {
        App.ServerRegionUpdated += Refresh;
        App.Quality.LevelChanged += TakeQuality;
        ShowQuality();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (!App.IsValid)
            return;
        App.ServerRegionUpdated -= Refresh;
        App.Quality.LevelChanged -= TakeQuality;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _fullScreen.IsOn = Host.Get<Graphics>().FullScreen;
    }

    protected override void Refresh(LocalProfile profile)
    {
        _music.Interactable = App.AudioEnabled;
        _language.ShowChoice(
            NameOf(LocalizationManager.CurrentLanguage), null,
            LocalizationData.Data.Languages.Count > 1 ? static () => Open<LanguageSelectWindow>() : null);
        _server.Active = App.ServerRegion != null;
        if (App.ServerRegion is { } region)
            _server.ShowChoice(
                App.CommonLocalizedTexts.GetRegion(region.Region), region,
                App.CanShowRegionSelector ? static () => Open<RegionSelectWindow>() : null);
        _publish.IsOn = App.ChatPublishPlayerEventEnabled;
        _codes.Active = App.ActivityData.cdkeyEnabled;
        _number.Text = App.HasEnv ? App.Env.PublicGUID : profile.PublicId.ToString()[..8];
    }

    /// <summary>The name that those who speak it give their language.</summary>
    internal static string NameOf(string language)
    {
        // Both are written Chinese; what tells them apart is the script, not a country.
        var name = language switch { "zh-CN" => "简体中文", "zh-TW" => "繁體中文", _ => CultureInfo.GetCultureInfo(language).NativeName };
        return name.Length > 0 ? char.ToUpper(name[0], CultureInfo.InvariantCulture) + name[1..] : language;
    }

    /// <summary>The menus are made anew, in the new language.</summary>
    internal static void SetLanguageTo(string language)
    {
        LocalizationManager.SetPreferredLanguage(language);
        var preferences = Host.Current.Get<Preferences>();
        preferences.Set(App.ChosenLanguageKey, language);
        preferences.Save();
        App.GoToMenus(App.MenusScreen.Garage, forceResync: true);
    }

    private static T? Open<T>() where T : Window, new()
    {
        if (App.ScreenManager is not { } menus)
            return null;
        var window = menus.Take<T>();
        menus.AppendWindow(window);
        return window;
    }

    private void SetAudioToggle(bool isOn)
    {
        App.AudioEnabled = isOn;
        _music.Interactable = isOn;
    }

    private void SetQualityTo(int level)
    {
        App.Quality.SetQuality(level);
        // The player may be in a battle by then, without this window.
        App.Quality.After(TrialTime, static () => App.Quality.SetPersistentQuality(App.Quality.CurrentLevelNumber));
    }

    private void ShowQuality()
    {
        var level = Host.Get<Graphics>().Level;
        for (var i = 0; i < _qualities.Length; i++)
            _qualities[i].IsChosen = i == level;
        _qualityNote.Text = _qualityNotes[level].GetLocalized();
    }

    private void TakeQuality()
    {
        ShowQuality();
        GarageTankSelectController.Current?.ReloadTank();
    }

    private void CopyNumber()
    {
        IClipboard.Of(Host).Text = _number.Text;
        _copy.Text = Texts.Copied;
        After(NoticeTime, () => _copy.Text = Texts.Copy);
    }

    /// <summary>What the server keeps about the player, in its own words.</summary>
    private static Task ShowStoredData() =>
        App.GetPlayerStoredData().Then(static data => Open<PlayerStoredDataWindow>()?.Setup(data!.ToString()));
}
