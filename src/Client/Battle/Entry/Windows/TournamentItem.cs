/*
 * Displays one cup as a selectable list button with its tier, picture and a short status. Setup
 * binds the cup and derives all texts and colours from it, and Refresh repeats that for the same
 * cup when the player's data has changed. A click only raises EventItemSelected; the highlight
 * changes when the listener calls SetSelected.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>List entry of a cup with the player's progress in it.</summary>
public sealed class TournamentItem : Button
{
    private const float Resting = 441;
    private const float Selected = 470;

    private static readonly ButtonStyle _normal = new(Look.Plate, Look.Ink);
    private static readonly ButtonStyle _inProgress = new(Look.ChosenPlate, Look.Ink);

    private readonly Image _thumb = new() { Anchor = Anchor.Left, Position = new(26, 0), Size = new(92), StopsPointer = false };
    private readonly Label _title = new(Look.Heading) { Anchor = Anchor.TopLeft, Position = new(140, -30), Wraps = false };
    private readonly Label _status = new(Look.Strong with { Size = 21 })
    {
        Anchor = Anchor.TopLeft, Position = new(140, -78), Wraps = false,
    };

    public TournamentItem() : base(_normal)
    {
        Size = new(Resting, 141);
        Children = [_thumb, _title, _status];
    }

    public event Action<TournamentItem>? EventItemSelected;

    public TournamentData Data { get; private set; } = null!;

    public void Setup(TournamentData data)
    {
        Data = data;
        Clicked = TournamentSelected;
        var isLocked = !TournamentPanel.IsOpen(data);
        (_title.Text, _thumb.Picture, _thumb.Grey) = (Texts.TierOf.GetLocalized($"{data.Tier}"), data.Thumbnail, isLocked);
        (_thumb.Alpha, _title.Alpha) = isLocked ? (0.5f, 0.6f) : (1, 1);
        (_status.Text, _status.Color) = Describe(data, isLocked);
    }

    /// <summary>
    /// Needs an earlier Setup, since Data is null until then.
    /// </summary>
    public void Refresh() => Setup(Data);

    public void TournamentSelected() => EventItemSelected?.Invoke(this);

    public void SetSelected(bool isSelected) => (Style, Width) = (isSelected ? _inProgress : _normal, isSelected ? Selected : Resting);

    /// <summary>
    /// The order of the cases matters, as the first match wins: a lock hides any run, and an ended
    /// run is tested for a prize before its plain count is shown. With MinWins 3 and WinsNeeded 5,
    /// an ended run of 3 wins shows the waiting prize, one of 2 wins shows 2 of 5. A missing run
    /// means free entry only once the runs are known; before that the status stays blank.
    /// </summary>
    private static (string Text, Color Color) Describe(TournamentData data, bool isLocked) => TournamentPanel.FindRun(data.UniqueId) switch
    {
        _ when isLocked => (data.RequiredTournament is { } before && !TournamentPanel.HasMedalBefore(data)
            ? Texts.NeedsMedal.GetLocalized($"{before.Tier}") : Texts.NeedsTier.GetLocalized($"{data.Tier}"), Look.Muted),
        { isInTournament: false, pendingAcknowledgeEnd: true } run when run.currentWins >= data.MinWins => (Texts.PrizeWaits, Look.Good),
        { } run when run.isInTournament || run.pendingAcknowledgeEnd =>
            (Texts.WinsOf.GetLocalized($"{run.currentWins}", $"{data.WinsNeeded}"), Look.Amber),
        null when !TournamentPanel.AreRunsKnown => ("", Look.Muted),
        null or { IsFree: true } => (Texts.FreeEntry, Look.Good),
        _ => App.UserProfile?.Medals?.Exists(held => held == data.Medal) == true ? (Texts.CupWon, Look.Good) : ("", Look.Muted),
    };
}
