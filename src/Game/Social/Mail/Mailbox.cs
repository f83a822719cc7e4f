using Duskroll.Players.Records;

namespace Duskroll.Social.Mail;

/// The player's letters as the server last told them.
public sealed class Mailbox
{
    /// Nobody writes so often that it is worth asking sooner.
    private static readonly TimeSpan _pause = TimeSpan.FromMinutes(3);

    private TimeSpan? _askedAt;

    public IReadOnlyList<Email.UserEmail> UserEmails { get; private set; } = [];

    /// Those with a gift code.
    public IReadOnlyList<Email.UserEmail> UserCDKeys { get; private set; } = [];

    /// Another number each time that the server was asked.
    public int Revision { get; private set; }

    /// Those that nobody has opened yet, or that still hold something.
    public int Waiting => UserEmails.Count(static letter => letter.status is Email.EMAIL_UNREAD or Email.EMAIL_AVAILABLE_REWARD);

    public int Unread => UserEmails.Count(static letter => letter.status == Email.EMAIL_UNREAD);

    public void Fill(IReadOnlyList<Email.UserEmail> letters)
    {
        UserCDKeys = [.. letters.Where(letter => !string.IsNullOrEmpty(letter.cdkey))];
        UserEmails = [.. letters.Where(letter => string.IsNullOrEmpty(letter.cdkey))];
        Revision++;
    }

    /// Somebody else plays from now on.
    public void Forget()
    {
        Fill([]);
        _askedAt = null;
    }

    /// Whether it is time to ask the server again; a yes counts as asked.
    public bool IsDue(TimeSpan now)
    {
        if (now < _askedAt + _pause)
            return false;
        _askedAt = now;
        return true;
    }
}
