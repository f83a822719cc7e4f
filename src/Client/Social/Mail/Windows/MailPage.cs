using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Social.Mail.Windows;

/// A tab of the mail's window, whichever subsystem brings it: every class that derives from this one is there by itself. It
/// has the room below the tabs, 1920 × 900 units.
public abstract class MailPage : Widget
{
    private static readonly Lazy<Type[]> _classes = new(static () => [.. typeof(MailPage).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(MailPage)) && !type.IsAbstract)]);

    protected MailPage() => (Anchor, Active) = (Anchor.Fill, false);

    /// What stands on its tab.
    public abstract string Caption { get; }

    /// The lowest comes first.
    public abstract int Order { get; }

    /// Whether there is anything to see. Its tab comes and goes with that.
    public virtual bool IsThere => true;

    /// How much is new there.
    public virtual int NewCount => 0;

    public static IEnumerable<MailPage> MakeAll() => _classes.Value.Select(static type => (MailPage)Activator.CreateInstance(type)!).OrderBy(static page => page.Order);

    /// Shows the whole state: when it is opened, and in the frame after any change of the player.
    public abstract void Refresh(LocalProfile profile);
}
