/*
 * Shows nine counters in a row, one for each kind of reward, and tells which counter a reward
 * belongs to. The constructor builds the row from _pictures; Show and IndexOf both turn a bundle
 * into amounts through Count. The position in the array is the only link between picture, counter
 * and amount.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Tower.Windows;

/// <summary>Counters of the rewards collected during the climb. Kinds without any are grey.</summary>
public sealed class FoundThings : Widget
{
    private const float Step = 126;

    private static readonly Color _missing = new(120 / 255f, 120 / 255f, 120 / 255f);

    /// <summary>
    /// Same order as the amounts in Count; a new kind must be added at the same place in both.
    /// </summary>
    private static readonly Picture[] _pictures =
    [
        Icons.Get("gold"), Icons.Get("silver"), Icons.Get("global-tech-points"), new("cards/recovery"), new("cards/airstrike"),
        new("cards/cloak"),
        new("fuel/free"), new("patterns/wasp"), new("decals/star"),
    ];

    private readonly List<(Image Picture, Counter Number)> _counters = [];

    public FoundThings()
    {
        foreach (var picture in _pictures)
        {
            var counter = new Counter(Look.Value with { Size = 26 })
            {
                Format = static amount => $"×{amount:N0}", Anchor = Anchor.Bottom, Position = default, Size = new(Step, 36),
                Align = Anchor.Centre, Wraps = false,
            };
            var image = new Image(picture) { Anchor = Anchor.Top, Size = new(76), StopsPointer = false };
            Object.AddChild(new Widget
            {
                Anchor = Anchor.LeftEdge, Position = new(_counters.Count * Step, 0), Width = Step, Children = [image, counter],
            }.Object);
            _counters.Add((image, counter));
        }
    }

    /// <summary>
    /// The picture of a counter, as the target for a gain flying to it. IndexOf gives -1 for a
    /// bundle without rewards, so check that first.
    /// </summary>
    public Widget this[int index] => _counters[index].Picture;

    /// <summary>Index of the counter for a card's reward.</summary>
    public static int IndexOf(Email.Annex bundle) => Array.FindIndex(Count(bundle), static amount => amount > 0);

    /// <summary>
    /// Null counts as an empty bundle, which sets each counter to zero and greys it.
    /// </summary>
    public void Show(Email.Annex? bundle)
    {
        var amounts = Count(bundle ?? new());
        for (var i = 0; i < amounts.Length; i++)
        {
            var (picture, number) = _counters[i];
            var isThere = amounts[i] > 0;
            (number.Value, number.Color) = (amounts[i], isThere ? Color.White : _missing);
            (picture.Grey, picture.Alpha) = (!isThere, isThere ? 1 : 0.3f);
        }
    }

    /// <summary>
    /// The last three are numbers of entries, not sums of their amounts.
    /// </summary>
    private static int[] Count(Email.Annex bundle) =>
    [
        bundle.hardCurrency, bundle.softCurrency, bundle.techTreePoints,
        CountCards(bundle, PowerUpCardData.Rarity.Common), CountCards(bundle, PowerUpCardData.Rarity.Rare),
        CountCards(bundle, PowerUpCardData.Rarity.Legendary),
        bundle.unlimitedEnergies.Count, bundle.patterns.Count, bundle.decals.Count,
    ];

    /// <summary>
    /// Adds the amounts of the cards of one rarity: common entries of 2 and 3 give 5. A card that
    /// is not found in the game data adds nothing.
    /// </summary>
    private static int CountCards(Email.Annex bundle, PowerUpCardData.Rarity rarity) =>
        bundle.powerUpCards.Sum(entry => GameData.Current.Cards.Get(entry.Key)?.CardRarity == rarity ? entry.Value.amount : 0);
}
