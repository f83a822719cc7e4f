using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Covers the chat input of a banned player and shows the time left.</summary>
public sealed class ChatBanBlockPanel : Panel
{
    private static readonly TimeSpan _maxShownTime = TimeSpan.FromDays(365);

    private readonly Label _text;
    private readonly Countdown _bannedEndTimeText;

    public ChatBanBlockPanel() : base(Look.Field with { BorderColor = Look.Bad })
    {
        Children =
        [
            _text = new Label(Texts.Banned, Look.Strong with { Size = 22 })
            {
                Anchor = Anchor.Fill, Margins = new(20, 0), Align = Anchor.Centre,
            },
            // The server decides whether the ban is over.
            _bannedEndTimeText = new Countdown(Look.Strong with { Size = 22 })
            {
                Anchor = Anchor.Fill, Margins = new(20, 0), Align = Anchor.Centre, Words = Texts.BannedFor, Ended = App.ResyncServer,
            },
        ];
    }

    /// <summary>Null for a player who isn't banned.</summary>
    public void Show(DateTime? until)
    {
        Active = until != null;
        var isTold = until - App.ServerTime <= _maxShownTime;
        _bannedEndTimeText.Until = until;
        (_bannedEndTimeText.Active, _text.Active) = (isTold, !isTold);
    }
}
