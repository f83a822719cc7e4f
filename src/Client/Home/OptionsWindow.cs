/*
 * Keeps the options screen in step with the settings while it is open. Refresh fills in what
 * depends on the profile, server and language, ShowQuality marks the graphics level, and OnFrame
 * follows the full-screen state. OnEnabled subscribes to the app's events and OnDisabled undoes
 * it, so the two must stay paired. A new language is saved first and takes effect only when a
 * scene has been unloaded.
 */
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

/// <summary>The game's settings. They apply at once, and the player's tank beside them shows the graphics quality.</summary>
public sealed partial class OptionsWindow : ProfileWindow
{
    private const float NoticeTime = 2;

    private static readonly GarageCamera.Framing _besideOptions = new(
        new(0.2f, 0, 0), -5.5f, Step: new(0.66f, -0.04f), Yaw: 212, Width: 32);

    public OptionsWindow() => LeavesGroundFree = true;

    /// <summary>Its own screen, which replaces the current one.</summary>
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
        App.Quality.LevelChanged += OnQualityChanged;
        // No event reaches the window while it is disabled, so the level is read anew here.
        ShowQuality();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // The app's events are touched only while the app is still valid; otherwise the handlers
        // are left as they are.
        if (!App.IsValid)
            return;
        App.ServerRegionUpdated -= Refresh;
        App.Quality.LevelChanged -= OnQualityChanged;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Polled, so that the toggle also follows a change that was not made with it.
        _fullScreen.IsOn = Host.Get<Graphics>().FullScreen;
    }

    protected override void Refresh(LocalProfile profile)
    {
        _music.Interactable = App.AudioEnabled;
        // With a single language the action is null, which takes the click and the arrow from the
        // row; from two on it opens the list.
        _language.ShowChoice(
            NameOf(LocalizationManager.CurrentLanguage), null,
            LocalizationData.Data.Languages.Count > 1 ? static () => Open<LanguageSelectWindow>() : null);
        // Hidden until a region is known; the server row has no value to show before that.
        _server.Active = App.ServerRegion != null;
        if (App.ServerRegion is { } region)
            _server.ShowChoice(
                App.CommonLocalizedTexts.GetRegion(region.Region), region,
                App.CanShowRegionSelector ? static () => Open<RegionSelectWindow>() : null);
        _publish.IsOn = App.ChatPublishPlayerEventEnabled;
        _codes.Active = App.ActivityData.cdkeyEnabled;
        // Without an environment the number is the first 8 characters of the profile's id, whose
        // text must be at least that long.
        _number.Text = App.HasEnv ? App.Env.PublicGUID : profile.PublicId.ToString()[..8];
    }

    /// <summary>Native name of a language.</summary>
    internal static string NameOf(string language)
    {
        // The two Chinese variants are named by their script, not by a country.
        var name = language switch { "zh-CN" => "简体中文", "zh-TW" => "繁體中文", _ => CultureInfo.GetCultureInfo(language).NativeName };
        // Raises only the first letter, so "français" becomes "Français". The invariant culture
        // makes the result independent of the current language. An empty name falls back to the
        // language code.
        return name.Length > 0 ? char.ToUpper(name[0], CultureInfo.InvariantCulture) + name[1..] : language;
    }

    /// <summary>Saves the language and reloads the menus. The former ones keep theirs until they have faded out.</summary>
    internal static void SetLanguageTo(string language)
    {
        var (preferences, scenes) = (Host.Current.Get<Preferences>(), Host.Current.Scenes);
        // Must come before the reload, because Apply reads the language back from here.
        preferences.Set(App.ChosenLanguageKey, language);
        // Subscribed before the menus are reloaded, so that the unloading cannot be missed.
        scenes.Unloaded += Apply;
        App.GoToMenus(App.MenusScreen.Garage, forceResync: true);

        void Apply(Scene unloaded)
        {
            // Removes itself, so it acts on one unloading only. Since it applies the saved value
            // and not the argument, the later of two quick choices wins even if both handlers are
            // still waiting.
            scenes.Unloaded -= Apply;
            LocalizationManager.SetPreferredLanguage(preferences.GetText(App.ChosenLanguageKey));
        }
    }

    /// <summary>
    /// Puts a window on top and returns it, so that the caller can set it up afterwards. Null when
    /// there is no screen manager, which is why callers use "?.".
    /// </summary>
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
        // Locks or frees the music toggle at once, without waiting for the next Refresh.
        _music.Interactable = isOn;
    }

    private void ShowQuality()
    {
        // Must be a valid index of the notes, 0 to 3. At 2, for example, the third card is marked
        // and the note for high quality appears.
        var level = Host.Get<Graphics>().Level;
        for (var i = 0; i < _qualities.Length; i++)
            _qualities[i].IsChosen = i == level;
        _qualityNote.Text = _qualityNotes[level].GetLocalized();
    }

    private void OnQualityChanged()
    {
        ShowQuality();
        // A model keeps the detail it was created with, so the tank beside the options has to be
        // made again. The cards need no such step, as each has its own fixed level.
        GarageTankSelectController.Current?.ReloadTank();
    }

    private void CopyNumber()
    {
        IClipboard.Of(Host).Text = _number.Text;
        _copy.Text = Texts.Copied;
        After(NoticeTime, () => _copy.Text = Texts.Copy);
    }

    /// <summary>Shows the data that the server stores about the player, as it sends it.</summary>
    private Task ShowStoredData() => App.GetPlayerStoredData().Then(data =>
    {
        // The player may have left the options meanwhile.
        if (App.ScreenManager?.IsOnTop(this) == true)
            Open<PlayerStoredDataWindow>()?.Setup(data!.ToString());
    });
}
