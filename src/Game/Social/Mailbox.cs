using Duskroll.Players.Records;

namespace Duskroll.Social;

/// The player's letters as the server last told them.
public sealed class Mailbox
{
    public IReadOnlyList<Email.UserEmail> UserEmails { get; private set; } = [];

    /// Those with a gift code.
    public IReadOnlyList<Email.UserEmail> UserCDKeys { get; private set; } = [];

    public void Fill(IReadOnlyList<Email.UserEmail> letters)
    {
        UserCDKeys = [.. letters.Where(letter => !string.IsNullOrEmpty(letter.cdkey))];
        UserEmails = [.. letters.Where(letter => string.IsNullOrEmpty(letter.cdkey))];
    }
}
