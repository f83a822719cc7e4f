/*
 * Draws one place of the short rankings that TopPlayersBarWindow rotates. The window's row list
 * makes the rows and passes each an entry through Init, which sets all that depends on the entry,
 * so a row can change between a player and a legion.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>A row of a short ranking: place, flag or legion badge, name.</summary>
internal sealed class TopPlayerBarItem : HorizontalLayout
{
    private static readonly TextStyle _text = Look.Strong with { Size = 21, Shadow = new(0, 2) };

    /// <summary>
    /// The fixed width keeps flags and names of all rows in line.
    /// </summary>
    private readonly Label _position = new(_text with { Color = Look.AmberLight, Weight = 700 }) { Size = new(20, 30), Wraps = false };
    private readonly Image _flagSprite = new() { Size = new(32, 22), StopsPointer = false };
    private readonly BadgeItemUI _badge = new(30);
    private readonly Label _playerName = new(_text) { HasMarkup = false, Wraps = false };

    public TopPlayerBarItem()
    {
        (Spacing, Align, Stretch, Height) = (10, Anchor.Left, false, 36);
        Children = [_position, _flagSprite, _badge, _playerName];
    }

    /// <summary>
    /// The place counts from 1. The flag decides what stands before the name: with one the badge is
    /// hidden, without one the badge is shown.
    /// </summary>
    public void Init(Entry entry, int position)
    {
        (_playerName.Text, _position.Text) = (entry.Name, $"{position}");
        (_flagSprite.Picture, _flagSprite.Active, _badge.Active) = (entry.Flag?.Sprite, entry.Flag != null, entry.Flag == null);
        // A missing badge resets both parts to their defaults, so that none of an earlier entry
        // remains.
        _badge.UpdateBadge(entry.Badge?.background ?? default, entry.Badge?.pattern ?? default);
    }

    /// <summary><paramref name="Flag"/> is null for a legion.</summary>
    public sealed record Entry(string Name, FlagData? Flag, Icon? Badge);
}
