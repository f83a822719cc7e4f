using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Base class of the tabs in the mail window. Every subclass, from any subsystem, gets a tab. Its size is 1920 × 900
/// units.</summary>
public abstract class MailPage : Widget
{
    private static readonly Lazy<Type[]> _classes =
        new(
            static () =>
                [.. typeof(MailPage).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(MailPage)) && !type.IsAbstract)]);

    protected MailPage() => (Anchor, Active) = (Anchor.Fill, false);

    /// <summary>Caption of the tab.</summary>
    public abstract string Caption { get; }

    /// <summary>Tabs are sorted by ascending order.</summary>
    public abstract int Order { get; }

    /// <summary>True while the tab is visible.</summary>
    public virtual bool IsThere => true;

    /// <summary>Number of new things on the page.</summary>
    public virtual int NewCount => 0;

    public static IEnumerable<MailPage> MakeAll() =>
        _classes.Value.Select(static type => (MailPage)Activator.CreateInstance(type)!).OrderBy(static page => page.Order);

    /// <summary>Updates the whole page: when it opens and after any change of the profile.</summary>
    public abstract void Refresh(LocalProfile profile);
}
