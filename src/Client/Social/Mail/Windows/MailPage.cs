using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Social.Mail.Windows;

/// <summary>A tab of the mail's window, whichever subsystem brings it: every class that derives from this one is there by itself. It
/// has the room below the tabs, 1920 × 900 units.</summary>
public abstract class MailPage : Widget
{
    private static readonly Lazy<Type[]> _classes =
        new(
            static () =>
                [.. typeof(MailPage).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(MailPage)) && !type.IsAbstract)]);

    protected MailPage() => (Anchor, Active) = (Anchor.Fill, false);

    /// <summary>What stands on its tab.</summary>
    public abstract string Caption { get; }

    /// <summary>The lowest comes first.</summary>
    public abstract int Order { get; }

    /// <summary>Whether there is anything to see. Its tab comes and goes with that.</summary>
    public virtual bool IsThere => true;

    /// <summary>How much is new there.</summary>
    public virtual int NewCount => 0;

    public static IEnumerable<MailPage> MakeAll() =>
        _classes.Value.Select(static type => (MailPage)Activator.CreateInstance(type)!).OrderBy(static page => page.Order);

    /// <summary>Shows the whole state: when it is opened, and in the frame after any change of the player.</summary>
    public abstract void Refresh(LocalProfile profile);
}
