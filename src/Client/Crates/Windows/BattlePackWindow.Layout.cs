/*
 * Builds the battle pack window's widgets and fills them from _pack. Build creates the stage,
 * contents row and button, so it has to run before ShowPack. ShowPack either shows a short message
 * when there is no usable pack, or sets score, crate, lid, contents, next pack and button in turn.
 * The crate's lid is driven by the pack's fill.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

public sealed partial class BattlePackWindow
{
    /// <summary>Opening of the lid when the pack can be bought, and when it is full; 0 to 1.</summary>
    private const float OpenGap = 0.1f;
    /// <summary>
    /// As the widest lid angle is 100 degrees, 0.26 opens it by 26.
    /// </summary>
    private const float FullGap = 0.26f;

    private readonly ChestOpener _crate = new()
    {
        Anchor = Anchor.BottomRight, Position = new(-130, 246), Size = new(880, 660), Yaw = 196, Pitch = 14, CanTurn = true,
    };
    private readonly Label _inside = new(Texts.Inside, Look.Caption);
    private readonly Amount _silver = new(Icons.Get("silver"));
    private readonly Amount _cards = new(new("cards/cloak"));
    private InfoRow _contents = null!;
    private readonly Label _afterIt = new(Texts.AfterIt, Look.Caption);
    private readonly InfoRow _next = new("", "", new Image(Icons.Get("lock")) { Size = new(40), Color = Look.Muted, StopsPointer = false })
    {
        Height = 96, Style = SavingStage.Line, Alpha = 0.7f,
    };
    private SavingStage _stage = null!;
    private MainButton _open = null!;
    /// <summary>
    /// Crate now in the view. It starts as null, so a first ShowCrate(null) does nothing.
    /// </summary>
    private ChestData? _shown;

    protected override void Build() => Children =
    [
        _stage = new SavingStage(
            this, Texts.BattlePack, "scores", _crate, _inside,
            _contents = new InfoRow("", "", _silver, _cards) { Height = 110, Style = SavingStage.Line },
            _afterIt, _next),
        _open = new MainButton(Texts.OpenFor) { Run = OpenPack },
    ];

    private void ShowPack()
    {
        _open.Active = _inside.Active = _contents.Active = _pack != null;
        // Hidden up front because the early return below skips ShowNext, which turns them on
        // again.
        _afterIt.Active = _next.Active = false;
        if (_pack is not { Metadata: { } kind } pack)
        {
            // Players with fewer than 5 battles are told there is no pack. Others, and a missing
            // profile, get the waiting text.
            _stage.ShowWord(App.UserProfile is { Stats.Battles: < 5 } ? Texts.NoPack : Texts.OneMoment);
            ShowCrate(null);
            return;
        }
        _stage.Caption = pack.Level switch
        {
            1 => Texts.FirstPack,
            2 => Texts.SecondPack,
            3 => Texts.ThirdPack,
            _ => Texts.PackOfLevel.GetLocalized($"{pack.Level}"),
        };
        // Keeps the gain between 0 and the points in the pack: a difference of 30 with 20 points
        // gives 20, and a negative one gives 0. The points must not be negative, or Clamp throws.
        var gain = Math.Clamp(Manager.PointsDiff, 0, pack.Points);
        _stage.Show(pack.Points, pack.MinPointsToOpen, pack.PointsToOpen, isGold: false, gain);
        // Uses up the gain, so the next refresh doesn't show it again.
        Manager.PointsDiff = 0;
        _stage.Until = pack.Expiry;
        var crate = kind.Prizes.FindCrate(App.Chests);
        ShowCrate(crate);
        // Set after ShowCrate, since showing a new crate closes the lid. For a pack that can be
        // opened, fill 0.5 to 1 maps to a gap of 0.1 to 0.26, so 0.75 gives 0.18. Below that the
        // gap is a tenth of the fill: 0.3 gives 0.03.
        _crate.Gap = pack.IsFull ? FullGap
            : pack.CanBeOpened ? Maths.Lerp(OpenGap, FullGap, (pack.FillPercentage - 0.5f) * 2)
            : OpenGap * pack.FillPercentage;
        ShowContents(pack, kind, crate);
        ShowNext(BattlePackManager.GetPackByLevel(pack.Level + 1));
        (_open.Style, _open.Verb) = pack.CanBeOpened
            ? (MainButton.Gold, Texts.OpenFor)
            : (MainButton.Resting, Texts.ScoreStill.GetLocalized($"{pack.MinPointsToOpen - pack.Points:N0}"));
        // The price appears on the button only once the pack can be bought; until then the note
        // names the cost in advance.
        if (pack.CanBeOpened)
            _open.ShowPrice(Store.Currency.Hard, pack.CostToOpen);
        else
            _open.Note = Texts.OpensThen.GetLocalized($"{pack.CostToOpen:N0}");
    }

    private void ShowContents(BattlePackManager.BattlePack pack, BattlePackData kind, ChestData? crate)
    {
        // Gold grows with the fill and the cast drops the fraction: 90 gold at a fill of 0.55 is
        // 49.5, shown as 49. A result of 0 leaves gold out of the list.
        var gold = (int)(pack.FillPercentage * kind.Prizes.hardCurrency);
        var (rare, legendary) = crate == null ? default : CrateFacts.FindPromised(crate);
        string[] more =
        [
            .. rare > 0 ? (string[])[Texts.CertainRare.GetLocalized($"{rare}")] : [],
            .. legendary > 0 ? (string[])[Texts.CertainLegendary.GetLocalized($"{legendary}")] : [],
            .. gold > 0 ? (string[])[$"{gold:N0} {Texts.Gold}"] : [],
            .. kind.Prizes.unlimitedEnergyTime > 0
                ? (string[])[$"{Utils.FormatTimeSpanInText(TimeSpan.FromHours(kind.Prizes.unlimitedEnergyTime))} {Texts.FreeFuel}"]
                : [],
        ];
        (_contents.Icon, _contents.Title, _contents.Note) =
            (crate?.Thumbnail ?? Icons.Get("gold"), crate?.Title ?? Texts.BattlePack, string.Join("  ·  ", more));
        // Without a crate the row falls back to the gold icon and the general title, and there are
        // no silver or card amounts to show.
        _silver.Active = _cards.Active = crate != null;
        if (crate != null)
            (_silver.Text, _cards.Text) = ($"{crate.SoftReward.Min:N0} – {crate.SoftReward.Max:N0}", $"{crate.NCards}");
    }

    /// <summary>
    /// Takes null when there is no pack of the next level; the heading and row are then hidden, as
    /// they are when that pack has no crate.
    /// </summary>
    private void ShowNext(BattlePackData? next)
    {
        var crate = next?.Prizes.FindCrate(App.Chests);
        _afterIt.Active = _next.Active = crate != null;
        (_next.Icon, _next.Title) = (crate?.Thumbnail, crate?.Title ?? "");
    }

    private void ShowCrate(ChestData? crate)
    {
        // Refreshes are frequent compared with crate changes, and Show builds a new model and
        // resets the shaking, so it runs only for a different crate.
        if (crate != _shown)
            _crate.Show(_shown = crate);
    }
}
