using Duskroll.Players.Records;

namespace Duskroll.Social.Mail;

/// <summary>The player's letters as the server last told them.</summary>
public sealed class Mailbox
{
    /// <summary>Nobody writes so often that it is worth asking sooner.</summary>
    private static readonly TimeSpan _pause = TimeSpan.FromMinutes(3);

    private readonly HashSet<UniqueId> _told = [];
    private TimeSpan? _askedAt;

    public IReadOnlyList<Email.UserEmail> UserEmails { get; private set; } = [];

    /// <summary>Those with a gift code.</summary>
    public IReadOnlyList<Email.UserEmail> UserCDKeys { get; private set; } = [];

    /// <summary>Another number each time that the server was asked.</summary>
    public int Revision { get; private set; }

    /// <summary>Those that nobody has opened yet, or that still hold something.</summary>
    public int Waiting => UserEmails.Count(static letter => letter.status is Email.EMAIL_UNREAD or Email.EMAIL_AVAILABLE_REWARD);

    public int Unread => UserEmails.Count(static letter => letter.status == Email.EMAIL_UNREAD);

    public void Fill(IReadOnlyList<Email.UserEmail> letters)
    {
        UserCDKeys = [.. letters.Where(letter => !string.IsNullOrEmpty(letter.cdkey))];
        UserEmails = [.. letters.Where(letter => string.IsNullOrEmpty(letter.cdkey))];
        Revision++;
    }

    /// <summary>What has come to him that he had reached, but not collected in time: each letter's title, once.</summary>
    public List<string> TakeLeftovers() =>
    [
        .. UserEmails.Where(letter => letter is { isLeftover: true, status: Email.EMAIL_UNREAD } && _told.Add(letter.emailId))
            .Select(static letter => letter.Title ?? "").Distinct(),
    ];

    /// <summary>Somebody else plays from now on.</summary>
    public void Forget()
    {
        Fill([]);
        _askedAt = null;
    }

    /// <summary>Something may have come just now.</summary>
    public void Expect() => _askedAt = null;

    /// <summary>Whether it is time to ask the server again; a yes counts as asked.</summary>
    public bool IsDue(TimeSpan now)
    {
        if (now < _askedAt + _pause)
            return false;
        _askedAt = now;
        return true;
    }
}
