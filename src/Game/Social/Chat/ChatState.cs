/*
 * Remembers which chat tab is open and, on each change, which tab and which public room came
 * before it.
 */
namespace Duskroll.Social.Chat;

/// <summary>The open tab of the chat, and the last ones before it.</summary>
public sealed class ChatState(ChatState.Type previous = ChatState.Type.NONE)
{
    private Type _chatStateInternal = Type.LOCAL;
    private Type _previousState = previous;
    private Type _previousGlobal = Type.LOCAL;

    public enum Type
    {
        LOCAL = 0,
        GLOBAL = 1,
        CLAN = 2,
        NONE = 3,
        FRIENDLY_BATTLE = 4,
        NOTIFICATION = 5,
    }

    public Type Get() => _chatStateInternal;

    public Type GetPrevious() => _previousState;

    public Type GetPreviousGlobal() => _previousGlobal;

    public void Set(Type newState)
    {
        // NONE is not remembered as a previous tab: after CLAN, NONE and GLOBAL in turn, the
        // previous tab is still CLAN.
        if (_chatStateInternal != Type.NONE)
            _previousState = _chatStateInternal;
        if (_chatStateInternal is Type.LOCAL or Type.GLOBAL)
            _previousGlobal = _chatStateInternal;
        _chatStateInternal = newState;
    }
}
