using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Social.Mail;

/// <summary>Cache of the player's mail.</summary>
public sealed class Mailbox : IPlayerState
{
    /// <summary>Minimum time between two requests.</summary>
    private static readonly TimeSpan _pause = TimeSpan.FromMinutes(3);

    private readonly HashSet<UniqueId> _told = [];
    private TimeSpan? _askedAt;

    public IReadOnlyList<Email.UserEmail> UserEmails { get; private set; } = [];

    /// <summary>Messages with a gift code.</summary>
    public IReadOnlyList<Email.UserEmail> UserCDKeys { get; private set; } = [];

    /// <summary>Increases with every refresh.</summary>
    public int Revision { get; private set; }

    /// <summary>Number of messages that are unread or have an unclaimed reward.</summary>
    public int Waiting => UserEmails.Count(static letter => letter.status is Email.EMAIL_UNREAD or Email.EMAIL_AVAILABLE_REWARD);

    public void Fill(IReadOnlyList<Email.UserEmail> letters)
    {
        UserCDKeys = [.. letters.Where(letter => !string.IsNullOrEmpty(letter.cdkey))];
        UserEmails = [.. letters.Where(letter => string.IsNullOrEmpty(letter.cdkey))];
        Revision++;
    }

    /// <summary>Marks a message's reward as collected, also when the mail was loaded again during the claim.</summary>
    public void MarkReceived(UniqueId id) =>
        UserEmails.Concat(UserCDKeys).FirstOrDefault(letter => letter.emailId == id)?.status = Email.EMAIL_RECEIVED_REWARD;

    /// <summary>Titles of new messages with rewards that the player hadn't claimed in time; each message is returned once.</summary>
    public List<string> TakeLeftovers() =>
    [
        .. UserEmails.Where(letter => letter is { isLeftover: true, status: Email.EMAIL_UNREAD } && _told.Add(letter.emailId))
            .Select(static letter => letter.Title ?? "").Distinct(),
    ];

    /// <summary>Allows the next request at once, when new mail is likely.</summary>
    public void AllowRefresh() => _askedAt = null;

    /// <summary>Returns true when a request is due, and restarts the interval.</summary>
    public bool IsDue(TimeSpan now)
    {
        if (now < _askedAt + _pause)
            return false;
        _askedAt = now;
        return true;
    }
}
