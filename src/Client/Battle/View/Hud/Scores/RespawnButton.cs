using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>Button for an instant respawn, which is free for beginners. The first press at a price only asks for confirmation. Players
/// without enough gold can choose to visit the store after the battle.</summary>
public sealed class RespawnButton : Button
{
    private readonly Label _action = new(Look.Action with { Size = 28 }) { Position = new(0, 22) };
    private readonly Label _note = new(Look.Strong) { Position = new(0, -24) };
    private readonly Image _tick = new(Icons.Get("in-use"))
    {
        Anchor = Anchor.Right, Position = new(-22, 0), Size = new(34), StopsPointer = false,
    };
    private readonly NumberLabel _cost = new(Look.Strong with { Color = Look.OnAmber }, "{0:N0}");
    private readonly HorizontalLayout _price;
    private bool _offersStore;

    public RespawnButton() : base(Look.Main)
    {
        _price = new HorizontalLayout
        {
            Position = new(0, -24), Spacing = 8, Stretch = false, Align = Anchor.Centre,
            Children = [new Image(Icons.Get("gold")) { Size = new(34), StopsPointer = false }, _cost],
        };
        Children = [_action, _note, _price, _tick];
        Clicked = Press;
    }

    /// <summary>Called when the player requests the respawn.</summary>
    public Action? RespawnPressed { get; init; }

    /// <summary>Whether the store opens after the battle.</summary>
    public bool LeadsToStore { get; private set; }

    /// <summary>True until the player has once been asked to confirm the price.</summary>
    public bool IsPriceNew => _cost.Number > 0 && Host.Get<Preferences>().GetText(PriceKey).Length == 0;

    protected override bool IsPaid => !_offersStore && _cost.Number > 0;

    /// <summary>Preference key, separate for each player on this machine.</summary>
    private static string PriceKey => $"{App.UserProfile?.PublicId.ToGuid():N}_respawn_price";

    public void Offer(int cost)
    {
        _offersStore = false;
        _cost.Number = cost;
        Show(Look.Main, Texts.RespawnNow, cost == 0 ? (string)Texts.Free : null);
        Interactable = true;
    }

    /// <summary>Asks for confirmation of the price the first time; returns true when the player has to press again.</summary>
    public bool AsksFirst()
    {
        if (!IsPriceNew)
            return false;
        Host.Get<Preferences>().Set(PriceKey, "1");
        Show(Look.Main, Texts.PayAndRespawn, null);
        return true;
    }

    public void OfferStore()
    {
        _offersStore = true;
        Show(Look.Premium, Texts.GetGold, Texts.AfterThisBattle);
    }

    private void Press()
    {
        if (!_offersStore)
        {
            RespawnPressed?.Invoke();
            return;
        }
        LeadsToStore = !LeadsToStore;
        Show(Style, Texts.GetGold, Texts.AfterThisBattle);
    }

    private void Show(ButtonStyle style, string action, string? note)
    {
        Style = style;
        (_action.Text, _note.Text) = (action, note ?? "");
        _action.Color = _note.Color = style.Text;
        (_price.Active, _tick.Active) = (note == null, _offersStore && LeadsToStore);
        IgnorePresses();
    }
}
