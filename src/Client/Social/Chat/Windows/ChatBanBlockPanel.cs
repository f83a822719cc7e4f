using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Lies over the input of who may not write, and tells for how long.</summary>
public sealed class ChatBanBlockPanel : Panel
{
    private static readonly TimeSpan _longestToTell = TimeSpan.FromDays(365);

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
            // The server knows best that it is over.
            _bannedEndTimeText = new Countdown(Look.Strong with { Size = 22 })
            {
                Anchor = Anchor.Fill, Margins = new(20, 0), Align = Anchor.Centre, Words = Texts.BannedFor, Ended = App.ResyncServer,
            },
        ];
    }

    /// <summary>None for who may write.</summary>
    public void Show(DateTime? until)
    {
        Active = until != null;
        var isTold = until - App.ServerTime <= _longestToTell;
        _bannedEndTimeText.Until = until;
        (_bannedEndTimeText.Active, _text.Active) = (isTold, !isTold);
    }
}
