using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using static Duskroll.Social.Chat.InGameChatController;

namespace Duskroll.Battle.View.Hud;

/// <summary>The phrases of the battle's quick chat. It goes by itself after a while.</summary>
public sealed class ChatPanelWindow : SlidingPanel
{
    private const float OpenTime = 6;
    private const float PhrasesHeight = 190;

    /// <summary>The player's own energy stays in sight below the phrases.</summary>
    private const float EnergyHeight = 144;

    /// <summary>A phrase was chosen.</summary>
    public Action<InGameChatMessageType>? SendMessage { get; set; }

    public IReadOnlyList<InGameChatMessageItem> Items { get; private set; } = [];

    /// <summary>How much of the screen's lower part something else needs.</summary>
    public float Floor { set => Sheet.Height = MathF.Max(value, EnergyHeight) + PhrasesHeight; }

    protected override Widget MakeSheet()
    {
        Items = [.. Enum.GetValues<InGameChatMessageType>().Select(type => new InGameChatMessageItem(type) { EventSendMessage = Send })];
        for (var i = 0; i < Items.Count; i++)
            Items[i].Object.AddChild(
                new KeyCap(Key.Digit1 + i) { Anchor = Anchor.TopLeft, Pivot = new(0.5f, 0.5f), Position = new(16, -2) }.Object);
        var phrases = new Panel(Look.BattlePlate)
        {
            Anchor = Anchor.Top, Size = new(980, PhrasesHeight),
            Children = [new GridLayout
            {
                Anchor = Anchor.Fill, Margins = new(24), CellSize = new(221, 64), Spacing = new(16, 14), Columns = 4, Children = Items,
            }],
        };
        return new Widget { Anchor = Anchor.Bottom, Size = new(980, EnergyHeight + PhrasesHeight), Children = [phrases] };
    }

    protected override bool Leaves(float openTime, bool asked) => asked || openTime >= OpenTime;

    /// <summary>Says a phrase by its place.</summary>
    public void Choose(int place)
    {
        if (place < Items.Count)
            Send(Items[place].MsgType);
    }

    private void Send(InGameChatMessageType type)
    {
        SendMessage?.Invoke(type);
        Close();
    }
}
