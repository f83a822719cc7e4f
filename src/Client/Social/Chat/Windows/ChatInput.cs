using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Text field with a button to send. Enter sends as well, and keeps the focus.</summary>
public sealed class ChatInput : Widget
{
    private readonly Button _send;

    public ChatInput()
    {
        Height = 64;
        Children =
        [
            Field = new KelvoMentionsInputField
            {
                Anchor = Anchor.Fill, Margins = new(0, 0, 160, 0), Limit = ChatText.MaxMessageLength, Sent = Send,
            },
            _send = new Button
            {
                Anchor = Anchor.RightEdge, Width = 144, Clicked = Send,
                Children = [new Image(Icons.Get("send")) { Size = new(40), StopsPointer = false }],
            },
        ];
    }

    public KelvoMentionsInputField Field { get; }

    /// <summary>Sends text and mentions. Returns false on failure, and then the text stays in the field.</summary>
    public Func<string, IReadOnlyCollection<UniqueId>?, bool>? Say { get; set; }

    /// <summary>Placeholder that says why the input is disabled; null enables it.</summary>
    public string? Obstacle
    {
        set
        {
            Interactable = value == null;
            if (value != null)
                Field.Placeholder = value;
        }
    }

    private void Send()
    {
        if (Say?.Invoke(Field.Text, Field.Mentions) != true)
            return;
        Field.ResetState();
        KelvoMentionsBinding.Instance?.FinishedEditing();
        Field.Edit();
    }
}
