/*
 * Checks what a ChatHistory keeps, restores and deletes, using a real file in a temporary folder.
 * Say and Read each open the history and dispose it again, so every call acts as one run of the
 * server. The file and the manual clock are all that carries over between calls, and a test moves
 * the clock to age its messages.
 */
using Duskroll.LocalServer.Chat;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.Tests.Social;

/// <summary>The chat history, which survives a restart of the server.</summary>
public sealed class ChatHistoryTests : IDisposable
{
    private const string Room = "a room";
    /// <summary>
    /// Marks a place that is only known once the file is written; no real offset is negative.
    /// </summary>
    private const int InWord = -1;

    private readonly string _folder = Directory.CreateTempSubdirectory("duskroll").FullName;
    private readonly ManualTime _time = new();

    private string FilePath => Path.Combine(_folder, "chat.db");

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>Messages that can't be read any more are restored from the backup, which is made at shutdown.</summary>
    [Theory]
    [InlineData(0, 100)]
    [InlineData(4096, 30)]
    [InlineData(InWord, 1)]
    public void ADamagedFileLeavesTheChatItsWords(int place, int length)
    {
        Say("one", "two");
        var bytes = File.ReadAllBytes(FilePath);
        // For InWord one byte is overwritten, which turns the last stored "two" into "xwo". If the
        // word weren't found, the index of -1 would make AsSpan throw.
        bytes.AsSpan(place == InWord ? bytes.AsSpan().LastIndexOf("two"u8) : place, length).Fill((byte)'x');
        File.WriteAllBytes(FilePath, bytes);
        Say("three");
        Assert.Equal(["one", "two", "three"], Read());
    }

    [Fact]
    public void ARoomKeepsItsLastWordsWhateverIsSaidInOthers()
    {
        Say("one", "two");
        using (var history = new ChatHistory(FilePath, _time))
        {
            for (var i = 0; i < 150; i++)
                history.Add("another room", Write("much"));
            // The limit passed is int.MaxValue, so it is the history itself that cuts 150 messages
            // to 100.
            Assert.Equal(100, history.Read("another room", int.MaxValue).Count);
        }
        Say("three");
        Assert.Equal(["one", "two", "three"], Read());
    }

    /// <summary>The clock was ahead, and is right again. Rooms without recent messages are emptied.</summary>
    [Fact]
    public void MessagesFromTheFutureAndOldOnesAreDeleted()
    {
        Say("one");
        _time.Offset += TimeSpan.FromDays(20);
        Say("two");
        // The clock now stands at day 5: "two" from day 20 lies 15 days ahead and goes, "one" is 5
        // days old and stays. At day 75 "one" goes too.
        _time.Offset -= TimeSpan.FromDays(15);
        Assert.Equal(["one"], Read());
        _time.Offset += TimeSpan.FromDays(70);
        Assert.Empty(Read());
    }

    /// <summary>Each war has a room of its own, and a server may run for a year.</summary>
    [Fact]
    public void OldRoomsAreAlsoDeletedWhileTheServerRuns()
    {
        // Stays open for the whole test, so the deletion can't come from opening the file anew.
        using var history = new ChatHistory(FilePath, _time);
        history.Add(Room, Write("one"));
        for (var day = 0; day < 62; day++)
        {
            _time.Advance(TimeSpan.FromDays(1));
            history.Add("another room", Write("hello"));
        }
        Assert.Empty(history.Read(Room, 100));
        // The first "hello" is 61 days old by now and still counts, while "one" was 62 days old in
        // a room where nothing followed.
        Assert.Equal(62, history.Read("another room", 100).Count);
    }

    private void Say(params string[] texts)
    {
        using var history = new ChatHistory(FilePath, _time);
        foreach (var text in texts)
            history.Add(Room, Write(text));
    }

    private List<string> Read()
    {
        using var history = new ChatHistory(FilePath, _time);
        return history.Read(Room, 100).ConvertAll(static said => ParseMessageJson(said)!.message!);
    }

    /// <summary>
    /// The timestamp comes from the same clock that the history is given, and a new id keeps equal
    /// texts separate messages.
    /// </summary>
    private string Write(string text) => CreateMessageJson(
        new() { type = ChatMessageObject.ChatMessageType.Normal, message = text }, UniqueId.Generate(), _time.GetUtcNow().UtcDateTime);
}
