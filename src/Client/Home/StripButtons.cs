/*
 * Tiles on the home screen that open a strip of further tiles and mirror it: the strip is taken
 * from the screen manager on first use and then kept, and the tile's visibility, alert count and
 * discount are read from it.
 */
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>Tile that opens a strip. Shows the number of news and the highest discount inside.</summary>
public abstract class StripButton<T>(string icon, string caption) : HomeButton(icon, caption) where T : HomeStrip, new()
{
    private T? _strip;

    /// <summary>
    /// Reading this can create the strip and makes it update its tiles, but not before the first
    /// battle.
    /// </summary>
    public override bool IsThere => App.UserProfile is { Stats.Battles: > 0 } && Strip is { } strip && strip.Tiles.Update() > 0;

    public override float Saving => _strip?.Tiles.Saving ?? 0;

    protected override float Discount => Saving;

    private T? Strip => _strip ??= App.ScreenManager?.Take<T>();

    protected override void OnFrame()
    {
        base.OnFrame();
        // Uses the field, not the property, so that a frame alone doesn't create the strip.
        if (_strip != null && Alert.Count != _strip.Tiles.News)
            Alert.Count = _strip.Tiles.News;
    }

    protected override void Open(ScreenManager menus) => Strip?.Unfold(this);
}

[HomePart(HomeEdge.Right, 10)]
public sealed class EventsButton() : StripButton<EventStrip>("events", Texts.Events);

[HomePart(HomeEdge.Right, 15)]
public sealed class OffersButton() : StripButton<OfferStrip>("offers", Texts.Offers);
