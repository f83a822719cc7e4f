using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Icon of an active card beside a tank's energy bar. Disappears with the card's effect.</summary>
public sealed class PowerUpCardEnergyBarIcon : Panel
{
    private const float Side = 34;

    private static readonly PanelStyle _bgAttack = new(Look.Night.Fade(0.8f)) { Radius = 5, Border = 2, BorderColor = Look.Bad };
    private static readonly PanelStyle _bgSupport = _bgAttack with { BorderColor = Look.Ally };
    private static readonly PanelStyle _bgDefense = _bgAttack with { BorderColor = Look.Good };

    private readonly Image _thum = new() { Anchor = Anchor.Fill, Margins = new(4), StopsPointer = false };

    public PowerUpCardEnergyBarIcon() : base(_bgAttack)
    {
        (Size, StopsPointer, Active) = (new(Side), false, false);
        Children = [_thum];
    }

    public SceneObject? PowerUpItem { get; private set; }

    public PowerUpCardData? Data { get; private set; }

    /// <summary>True while the card's effect exists. The icon itself only disappears when its bar is in view.</summary>
    public bool IsNeeded => PowerUpItem is { Destroyed: false };

    public void Activate(SceneObject powerUp, PowerUpCardData? cardData)
    {
        if (cardData == null)
            return;
        (PowerUpItem, Data, _thum.Picture, Active) = (powerUp, cardData, cardData.MinimapIcon ?? cardData.Thumbnail, true);
        Style = cardData.CardType switch
        {
            PowerUpCardData.Type.Attack => _bgAttack,
            PowerUpCardData.Type.Support => _bgSupport,
            _ => _bgDefense,
        };
    }

    /// <summary>The effect may have ended while the bar was hidden.</summary>
    protected override void OnEnabled() => HideWhenOver();

    protected override void OnFrame() => HideWhenOver();

    private void HideWhenOver()
    {
        if (IsNeeded)
            return;
        (PowerUpItem, Data) = (null, null);
        Active = false;
    }
}
