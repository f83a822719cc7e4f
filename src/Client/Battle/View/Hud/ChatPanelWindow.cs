using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using static Duskroll.Social.Chat.InGameChatController;

namespace Duskroll.Battle.View.Hud;

/// <summary>Panel with the phrases of the quick chat. It closes after a few seconds.</summary>
public sealed class ChatPanelWindow : SlidingPanel
{
    private const float OpenTime = 6;
    private const float PhrasesHeight = 190;

    /// <summary>Height that is kept free for the player's energy bar.</summary>
    private const float EnergyHeight = 144;

    /// <summary>Called with the selected phrase.</summary>
    public Action<InGameChatMessageType>? SendMessage { get; set; }

    public IReadOnlyList<InGameChatMessageItem> Items { get; private set; } = [];

    /// <summary>Height that other panels cover at the bottom of the screen.</summary>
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

    /// <summary>Sends a phrase by its index.</summary>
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
