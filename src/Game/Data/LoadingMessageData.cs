namespace Duskroll.Data;

/// <summary>One thing worth knowing on the way into a battle.</summary>
[RecordFolder("loading-messages")]
public sealed class LoadingMessageData : DataRecord
{
    private LocalizationKey? _message;
    private Picture? _icon;
    private ExhibitionMode _mode;
    private int _minimumOfBattlesToShow;
    private float _probabilityToShow = 1;

    public enum ExhibitionMode
    {
        TextAndIcon = 0,

        /// <summary>How to look around, or how to drive, with the keys or thumbs that do it.</summary>
        Drag = 1,
        Control = 2,
        JustText = 3,
    }

    public string Message => TextOf(_message);

    public Picture? Icon => _icon;

    public ExhibitionMode Mode => _mode;

    /// <summary>One for a player of so many battles: of those for the most experienced that he is, each as often as its weight
    /// tells.</summary>
    public static LoadingMessageData? Choose(IEnumerable<LoadingMessageData> all, int battles)
    {
        var groups = all.GroupBy(message => message._minimumOfBattlesToShow).ToList();
        if ((groups.OrderByDescending(group => group.Key).FirstOrDefault(group => group.Key <= battles)
            ?? groups.FirstOrDefault()) is not { } fitting)
            return null;
        var drawn = Host.Current.Random.Range(0f, fitting.Sum(message => message._probabilityToShow));
        return fitting.FirstOrDefault(message => (drawn -= message._probabilityToShow) < 0) ?? fitting.First();
    }
}
