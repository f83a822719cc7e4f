using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

/// <summary>A blocked player, with a button to unblock.</summary>
public sealed class ShieldListItem : InfoRow
{
    private readonly Image _flag;
    private readonly SmallButton _remove;
    private ShieldList.ShieldPlayerInfo? _player;

    public ShieldListItem() : this(new Image { Size = new(48, 36), StopsPointer = false }, new SmallButton(Texts.LetSpeak))
    {
    }

    private ShieldListItem(Image flag, SmallButton remove) : base("", "", flag, remove) =>
        (_flag, _remove, remove.Clicked) = (flag, remove, Remove);

    public Action? Removed { get; set; }

    public void Init(ShieldList.ShieldPlayerInfo player)
    {
        // The button says the same as before: the second press of a double click would unblock the next player, too.
        if (_player != null && _player != player)
            _remove.IgnorePresses(_remove.ReadTime);
        _player = player;
        (Title, Icon) = (Engine.Text.Markup.Escape(player.Name), (App.Ranks.Get(player.RankId) ?? App.Ranks[0]).Sprite);
        _flag.Picture = (App.Flags.Get(player.FlagId) ?? App.Flags[0]).Sprite;
    }

    public void Remove()
    {
        Host.Get<ShieldList>().Remove(_player!);
        Host.Scenes.Find<MessagesController>()?.UpdateShieldContent();
        Removed?.Invoke();
    }
}
