/*
 * Shows one pack as a large or small tile and exchanges season coins for it. Setup is the entry
 * point: it calls ShowThing to rebuild the reward's look when the pack differs from the one in
 * _shown, then SetDynamicInfo for the price and the purchases left. Buy works on the _packId and
 * _shown that Setup stored, so Setup has to come first. MakeRoom fits the flat pictures between
 * the texts and the button, after a new reward as well as after a resize.
 */
using System.Collections;
using Duskroll.Battle.View;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Shops.Windows;

/// <summary>An offer of the season's shop. Patterns are shown on the player's tank.</summary>
public sealed class IntegralStoreItem : Panel
{
    private readonly Label _kind;
    private readonly Label _name;
    private readonly Label _canBuyNumberText;
    private readonly Label _effect;
    private readonly ModelView _model;
    private readonly Image _picture = new() { StopsPointer = false };
    /// <summary>
    /// Three images for i = -1, 0 and 1, turned by 9, 0 and -9 degrees. MakeRoom replaces the
    /// positions given here, but the angles stay.
    /// </summary>
    private readonly Image[] _fan =
    [
        .. Enumerable.Range(-1, 3)
            .Select(static i => new Image { Position = new(i * 62, i == 0 ? 0 : -8), Angle = i * -9, StopsPointer = false }),
    ];
    private readonly Image _tick = new(Icons.Get("tick")) { Size = new(140), Color = Look.Good, StopsPointer = false, Active = false };
    private readonly PriceButton _buyButton;
    private readonly Meter _saved = new() { Anchor = Anchor.BottomEdge, Margins = new(36, 0, 36, 138), Height = 8 };
    private readonly bool _isLarge;
    /// <summary>
    /// The pack whose reward is on the tile, or null until the first Setup.
    /// </summary>
    private IntegralShopMetadata.IntegralStorePack? _shown;
    private UniqueId _packId;

    public IntegralStoreItem(bool isLarge = false) : base(isLarge ? Look.MarkedPlate : Look.Plate)
    {
        _isLarge = isLarge;
        var (edge, button) = isLarge ? (36, 88) : (24, 62);
        Children =
        [
            _model = new ModelView
            {
                Anchor = Anchor.Fill, Margins = isLarge ? new(8, 150, 8, 190) : new(30, 84, 30, 96), StandsBelow = true,
                Yaw = isLarge ? 216 : 204, Pitch = isLarge ? 10 : 16,
            },
            _picture, _fan[0], _fan[2], _fan[1], _tick,
            _kind = new Label(isLarge ? Look.Title with { Size = 30, Spacing = 0 } : Look.Small with { Size = 20 })
            {
                Anchor = Anchor.TopEdge, Margins = new(edge, isLarge ? 34 : 18, 110, 0), Height = isLarge ? 40 : 28, Wraps = false,
            },
            _name = new Label(isLarge
                ? Look.Title with { Size = 72, Weight = 900, Spacing = 0, Shadow = new(0, 4) }
                : Look.Strong with { Size = 30, Weight = 700 })
            {
                Anchor = Anchor.TopEdge, Margins = new(edge, isLarge ? 78 : 46, edge, 0), Height = isLarge ? 90 : 42, Wraps = false,
            },
            _canBuyNumberText = new Label(Look.Strong with { Size = isLarge ? 22 : 20, Color = Look.Muted })
            {
                Anchor = isLarge ? Anchor.BottomRight : Anchor.TopRight, Position = isLarge ? new(-edge, 156) : new(-edge, -18),
                Size = new(200, 30), Align = Anchor.Right, Wraps = false,
            },
            // Above the price of the large offer, below the name of the others.
            _effect = new Label(Look.Strong with { Size = isLarge ? 25 : 20, Color = Look.Good })
            {
                Anchor = isLarge ? Anchor.BottomLeft : Anchor.TopLeft, Position = isLarge ? new(36, 154) : new(edge, -86),
                Size = new(330, isLarge ? 36 : 28), Wraps = false,
            },
            _saved,
            _buyButton = new PriceButton("", isLarge ? Look.Main : Look.Plain)
            {
                Anchor = Anchor.BottomEdge, Margins = new(edge, 0, edge, edge), Height = button, Run = Buy,
            },
        ];
        // SetDynamicInfo touches the meter only on the large tile, so on a small one it stays
        // hidden from here on.
        _saved.Active = isLarge;
    }

    private static IntegralShopManager Manager => IntegralShopManager.Instance!;

    public void Setup(UniqueId id, IntegralShopMetadata.IntegralStorePack pack, LocalProfile profile)
    {
        _packId = id;
        // Models are costly to rebuild at every refresh and depend on the pack, so they wait for a
        // different one. The price and counts below also change through purchases and are set on
        // each call.
        if (_shown != pack)
        {
            _shown = pack;
            ShowThing(pack.rewards ?? new(), profile);
        }
        SetDynamicInfo(pack);
    }

    /// <summary>True for rewards with a golden border: patterns, decals, military tokens and the best crates.</summary>
    private static bool IsPurple(Email.Annex rewards) =>
        rewards.patterns.Count > 0 || rewards.decals.Count > 0 || rewards.militaryToken > 0
            || rewards.chests.Exists(static id => App.Chests.Get(id) is { ChestType: ChestData.Type.Diamond });

    private void SetDynamicInfo(IntegralShopMetadata.IntegralStorePack pack)
    {
        var (left, owned) = (Manager.RemainingPurchaseTimesForPack(_packId), Manager.CurrentAmount);
        var isSoldOut = left < 1;
        // With 0 left the text is empty because the button says it, with 3 it names the number,
        // and int.MaxValue stands for a pack without a limit.
        _canBuyNumberText.Text = isSoldOut ? "" : left == int.MaxValue ? Texts.AsOftenAsYouLike : Texts.Left.GetLocalized($"{left}");
        // Too few coins do not disable the button, because Buy then leads to the ways of getting
        // more.
        _buyButton.Interactable = !isSoldOut;
        if (isSoldOut)
            _buyButton.Note = Texts.SoldOut;
        else
            _buyButton.ShowPrice(Store.Currency.Token, new Store.CurrencyValue(pack.costTokenNum, null), IntegralShopManager.Coin);
        // Only the large tile shows how close the player is: 150 coins towards a price of 600 fill
        // the meter to 0.25. It disappears once the pack is affordable or sold out. Math.Max keeps
        // a price of 0 from dividing by zero.
        if (_isLarge)
        {
            _buyButton.Style = owned >= pack.costTokenNum && !isSoldOut ? Look.Main : Look.Plain;
            (_saved.Active, _saved.Value) = (owned < pack.costTokenNum && !isSoldOut, (float)owned / Math.Max(1, pack.costTokenNum));
        }
        _model.Alpha = _picture.Alpha = isSoldOut ? 0.35f : 1;
        _tick.Active = isSoldOut;
    }

    private void ShowThing(Email.Annex rewards, LocalProfile profile)
    {
        // FaceOf picks the one reward that stands for the whole bundle; the kind, name, picture
        // and model below all follow from it.
        var thing = BundleItem.FaceOf(rewards);
        // Taking the last entry relies on FaceOf naming a kind only when its list has an entry, as
        // an empty list would throw here.
        TankCustomsData? custom = thing?.Kind switch
        {
            RewardKind.Pattern => GameData.Current.Patterns[rewards.patterns[^1]],
            RewardKind.Decal => GameData.Current.Decals[rewards.decals[^1]],
            _ => null,
        };
        var crate = thing?.Kind == RewardKind.Crate ? App.Chests.Get(rewards.chests[^1]) : null;
        var isCard = thing?.Kind == RewardKind.Card;
        // The custom! is sound for patterns and decals because the switch above sets custom for
        // exactly these two kinds. The format rounds to whole days.
        _kind.Text = thing?.Kind switch
        {
            RewardKind.Pattern => Texts.PaintFor.GetLocalized($"{custom!.Duration.TotalDays:0}"),
            RewardKind.Decal => Texts.DecalFor.GetLocalized($"{custom!.Duration.TotalDays:0}"),
            RewardKind.Crate => Texts.Crate,
            RewardKind.Card => Texts.Cards,
            RewardKind.Gold => Texts.Gold,
            RewardKind.FreeFuel => Texts.FreeFuel,
            _ => Texts.Goods,
        };
        // The order of the cases matters: gold comes before the test for "1", so a single gold
        // shows its amount and not its name. A tank shows its name whatever the amount, and 20 of
        // a card show as the name followed by ×20.
        _name.Text = thing switch
        {
            null => "",
            { Kind: RewardKind.Gold } => thing.Amount,
            { Kind: RewardKind.FreeFuel } => thing.Duration,
            { Amount: "1" } or { Kind: RewardKind.Tank } => thing.Name,
            _ => $"{thing.Name} ×{thing.Amount}",
        };
        _effect.Text = custom == null ? "" : Utils.CustomsEffectText(custom, upperCase: true);
        // The large tile keeps the marked plate from the constructor. A small one sets its style
        // both ways, so a gold border does not remain when the pack changes.
        if (!_isLarge)
            Style = IsPurple(rewards) ? Look.Plate with { BorderColor = Look.Gold.Fade(0.7f) } : Look.Plate;
        var kit = Host.Get<ModelKit>();
        // Other kinds assign null, which clears the model of the pack shown before.
        _model.Model = crate != null ? kit.MakeCrate(crate.Design)
            : thing?.Kind == RewardKind.Gold ? kit.MakeCoins(new(0xF2B92E), new(1), 0.52f)
            : null;
        // Has to run before _model.Model is read below to decide on the flat picture. A decal is
        // shown over the player's equipped pattern, while a pattern is shown with a null decal.
        if (_isLarge && custom != null && _model.ShowOwnTank() != null && _model.Object.GetBelow<TankVisualCustoms>() is { } customs)
        {
            customs.ApplyPattern((custom as TankPatternData)?.CreatePatternItem() ?? profile.EquippedPattern);
            customs.ApplyDecal((custom as TankDecalData)?.CreateDecalItem());
        }
        (_picture.Picture, _picture.Active) = (thing?.Picture, _model.Model == null && !isCard);
        // Cards use the fan in place of the single picture, so the two are not visible together.
        foreach (var image in _fan)
            (image.Picture, image.Active) = (thing?.Picture, isCard);
        // Comes after _effect.Text is set, since a small tile reserves more space at the top when
        // that line has text.
        MakeRoom();
    }

    /// <summary>
    /// Gives the button a routine to run for the exchange, or null when the click only opens the
    /// list of ways to get coins.
    /// </summary>
    private IEnumerator? Buy()
    {
        if (Manager.CurrentAmount >= _shown!.costTokenNum)
        {
            // Held in a local because a refresh during the exchange can put another pack in
            // _shown, and the rewards window must show what was bought.
            var rewards = _shown.rewards ?? new();
            return Manager.ExchangeTken(_packId, 1).Then(crates => RewardsWindow.Open(rewards, crates));
        }
        ObtainTokenItemWaysPopup.Open();
        return null;
    }

    protected override void OnResized() => MakeRoom();

    private void MakeRoom()
    {
        // Space taken by texts above and by the price below. A small tile of 400 by 410 without an
        // effect line has 410 - 92 - 104 = 214 in height and (400 - 48) / 1.5 = 235 in width, so
        // room is 214. The picture moves up by (104 - 92) / 2 = 6 to sit in the middle of the free
        // space. The minimum of 40 keeps sizes positive while the tile is still tiny or has no
        // size.
        var (top, bottom) = _isLarge ? (190, 200) : (_effect.Text.Length > 0 ? 116 : 92, 104);
        // The fan's width is 1.5 times its height.
        var room = MathF.Max(40, MathF.Min(Height - top - bottom, (Width - 48) / 1.5f));
        (_picture.Size, _picture.Position) = (new(room * 0.84f), new(0, (bottom - top) / 2f));
        // With a room of 200 the cards are 136 by 184 and stand at -68, 0 and 68, the outer two 6
        // lower than the middle one.
        for (var i = 0; i < _fan.Length; i++)
            (_fan[i].Size, _fan[i].Position) =
                (new(room * 0.68f, room * 0.92f), new((i - 1) * room * 0.34f, ((bottom - top) / 2f) - (i == 1 ? 0 : 6)));
    }
}
