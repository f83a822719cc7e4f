/*
 * Shows a consent panel on a canvas of its own for as long as GDPRHelper says that consent must be
 * asked for. Start, regained focus, the helper's event and the Agree button all end in
 * UpdateState, which asks the helper anew, so the window keeps no state of its own that could go
 * stale.
 */
using Duskroll.Engine.Interface;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Asks for consent to data processing where the law requires it. Blocks all other input until the player agrees.</summary>
public sealed class GDPRWindow : Component
{
    private const int CanvasOrder = 140;

    private readonly Widget _panel;

    public GDPRWindow()
    {
        _panel = new Panel(Look.Window)
        {
            Size = new(1000, 500), Components = { new Backdrop() }, Children =
            [
                new Heading(Texts.ConsentTitle),
                new Label(Texts.Consent, Look.Body) { Anchor = Anchor.Fill, Margins = new(40, 130, 40, 170) },
                new HorizontalLayout
                {
                    Anchor = Anchor.BottomEdge, Margins = new(40, 0, 40, 40), Height = 96, Spacing = 20, Children =
                    [
                        new SmallButton(Texts.Privacy, Look.Quiet) { Grow = 1, Active = App.HasEnv, Clicked = ShowPrivacyPolicy },
                        new SmallButton(Texts.Agree, Look.Main) { Grow = 1, Clicked = Accept },
                    ],
                },
            ],
        };
        Children = [new Canvas { Order = CanvasOrder, Children = [_panel] }];
    }

    public void Accept()
    {
        GDPRHelper.GrantConsent();
        UpdateState();
    }

    public static void ShowPrivacyPolicy() => GamePages.Open(GamePages.Privacy);

    public void UpdateState() => _panel.Active = GDPRHelper.ShouldAskForConsent();

    protected override void OnStart()
    {
        GDPRHelper.Initialize();
        GDPRHelper.OnShouldAskForConsentUpdatedAction += OnConsentUpdate;
        // Sets the panel at once instead of waiting for the event, which had no handler here while
        // Initialize ran.
        UpdateState();
    }

    /// <summary>The consent may have been given outside the game.</summary>
    protected override void OnFocus(bool focused)
    {
        if (focused)
            UpdateState();
    }

    /// <summary>
    /// The event belongs to the type GDPRHelper and outlives this window, so a handler left behind
    /// would touch the panel of a destroyed window.
    /// </summary>
    protected override void OnDestroyed() => GDPRHelper.OnShouldAskForConsentUpdatedAction -= OnConsentUpdate;

    /// <summary>
    /// Ignores the argument, so that the panel follows the same question on every path.
    /// </summary>
    private void OnConsentUpdate(bool mustAsk) => UpdateState();
}
