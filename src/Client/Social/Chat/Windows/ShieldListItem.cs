using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

/// <summary>A blocked player, with a button to unblock.</summary>
public sealed class ShieldListItem : InfoRow
{
    private ShieldList.ShieldPlayerInfo? _player;

    public ShieldListItem() : this(new SmallButton(Texts.LetSpeak))
    {
    }

    private ShieldListItem(SmallButton remove) : base("", "", remove) => remove.Clicked = Remove;

    public Action? Removed { get; set; }

    public void Init(ShieldList.ShieldPlayerInfo player)
    {
        _player = player;
        (Title, Icon) = (Engine.Text.Markup.Escape(player.Name), (App.Ranks.Get(player.RankId) ?? App.Ranks[0]).Sprite);
    }

    public void Remove()
    {
        Host.Get<ShieldList>().Remove(_player!);
        Host.Scenes.Find<MessagesController>()?.UpdateShieldContent();
        Removed?.Invoke();
    }
}
