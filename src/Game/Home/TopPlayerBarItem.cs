using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Home;

/// A place among the best: the number, the flag of a player, the name.
internal sealed class TopPlayerBarItem : HorizontalLayout
{
    private static readonly TextStyle _text = Look.Strong with { Size = 21, Shadow = new(0, 2) };

    private readonly Label _position = new(_text with { Color = Look.AmberLight, Weight = 700 }) { Size = new(20, 30), Wraps = false };
    private readonly Image _flagSprite = new() { Size = new(32, 22), StopsPointer = false };
    private readonly Label _playerName = new(_text) { HasMarkup = false, Wraps = false };

    public TopPlayerBarItem()
    {
        (Spacing, Align, Stretch, Height) = (10, Anchor.Left, false, 36);
        Children = [_position, _flagSprite, _playerName];
    }

    /// Without a flag it is a legion.
    public void Init(string name, FlagData? flag, int position)
    {
        (_playerName.Text, _position.Text) = (name, $"{position}");
        (_flagSprite.Picture, _flagSprite.Active) = (flag?.Sprite, flag != null);
    }
}
