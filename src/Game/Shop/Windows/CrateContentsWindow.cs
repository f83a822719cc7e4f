/*
 * Shows the summed contents of one or more opened crates. Open puts the window on the screen and
 * calls Show, which fills the gains and cards and then starts the routine that swings the lid
 * open. It only displays: the rewards are not added to the profile here.
 */
using System.Collections;
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// What was in a crate that the store opened: its lid springs up, and the cards stand before it, the rarest first.
public sealed class CrateContentsWindow : Window
{
    private const float LidTime = 0.35f;

    private readonly RowList<GainTile> _gains = new(static () => new GainTile(Icons.Get("gold"), "") { Height = 96, Width = 250 }, new HorizontalLayout { Spacing = 16, Align = Anchor.Centre, Stretch = false });
    private readonly RowList<CardTile> _cards = new(static () => new CardTile(height: 168), new GridLayout { CellSize = new(124, 168), Spacing = new(16), Align = Anchor.Top });
    private readonly ModelView _crate = new() { Anchor = Anchor.Bottom, Size = new(400, 180), StandsBelow = true, Yaw = 196, Pitch = 16 };
    private WindowFrame _frame = null!;

    public static void Open(IReadOnlyList<ChestRewards> opened)
    {
        if (App.ScreenManager is not { } manager)
            return;
        // Show writes to the frame that Build creates, so the window is appended before it is
        // filled.
        var window = manager.Take<CrateContentsWindow>();
        manager.AppendWindow(window);
        window.Show(opened);
    }

    private void Show(IReadOnlyList<ChestRewards> opened)
    {
        var data = App.UserProfileData;
        // The list must not be empty. Title and model come from the first crate alone, even if
        // several were opened; a crate without data gets the general title and the default design.
        var crate = data.Chests.Get(opened[0].chestId);
        _frame.Title = crate?.Title ?? Texts.TabCrates;
        _crate.Model = Host.Get<ModelKit>().MakeCrate(crate?.Design ?? default);
        // OfType also drops the crates whose special prizes are null.
        var prizes = opened.Select(rewards => rewards.specialPrizes).OfType<ChestRewards.SpecialPrizes>().ToList();
        (Picture Icon, int Amount, string Word)[] gains =
        [
            (Icons.Get("silver"), opened.Sum(rewards => rewards.softCurrency), Texts.Silver),
            (Icons.Get("gold"), opened.Sum(rewards => rewards.hardCurrency), Texts.Gold),
            (Icons.Get("fuel"), opened.Sum(rewards => rewards.energy), Texts.Fuel),
            .. prizes.SelectMany(prize => prize.ammo ?? []).Select(ammo => data.Ammo.Get(ammo.id) is { Thumbnail: { } picture } shells ? (picture, ammo.amount, shells.Title) : default),
            .. prizes.SelectMany(prize => prize.patternDecal ?? []).Select(id => (Garage.TankCustomsData?)data.TankPatterns.Get(id) ?? data.TankDecals.Get(id))
                .Select(custom => custom is { Thumbnail: { } picture } ? (picture, 1, custom.Title) : default),
        ];
        // Drops currencies that did not occur, and also ammo, patterns and decals without data or
        // a picture: those became default above, with an amount of 0.
        _gains.Show([.. gains.Where(gain => gain.Amount > 0)], static (tile, gain) =>
        {
            (tile.Picture, tile.Word, tile.Number.Value) = (gain.Icon, gain.Word, gain.Amount);
            tile.Number.CountUp();
        });
        // The same card from several crates becomes one tile: 3 from one and 2 from another show
        // as 5. Cards without data are left out before the sort reads their rarity.
        var cards = opened.SelectMany(rewards => rewards.cards ?? []).GroupBy(card => card.Key, card => card.Value.amount)
            .Select(card => (Data: data.PowerUpCards.Get(card.Key), Amount: card.Sum())).Where(card => card.Data != null).OrderByDescending(card => card.Data!.CardRarity);
        _cards.Show([.. cards], static (tile, card) => (tile.Picture, tile.Count) = (card.Data!.Thumbnail, card.Amount));
        App.GarageAudio?.PlayChestOpeningSpecialCard();
        StartRoutine(SpringOpen());
    }

    protected override void Build() =>
        Children = [_frame = new WindowFrame(this, "", new Widget { Height = 300, Children = [_crate] }, _gains, _cards) { Actions = [new Button(Texts.GoOn, Look.Main) { Clicked = Back, TakesEnter = true }] }];

    private IEnumerator SpringOpen()
    {
        // Needs the model that Show has set, and each crate model must have a part named "Lid".
        var lid = _crate.Model!.Find("Lid")!;
        for (var passed = 0f; passed < LidTime; passed += Clock.UnscaledDelta)
        {
            // The sine makes the lid start fast and slow down towards the end: at half the time it
            // has already turned about 71 of the 100 degrees.
            lid.LocalRotation = Maths.Euler(-100 * MathF.Sin(passed / LidTime * MathF.PI / 2), 0, 0);
            Repaint();
            yield return null;
        }
        // The last frame of the loop falls short of LidTime, so the full angle is set here.
        lid.LocalRotation = Maths.Euler(-100, 0, 0);
        Repaint();
    }
}
