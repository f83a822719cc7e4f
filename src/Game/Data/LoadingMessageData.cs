namespace Duskroll.Data;

/// <summary>A tip on the loading screen.</summary>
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

        /// <summary>Shows the controls for looking around, or for driving.</summary>
        Drag = 1,
        Control = 2,
        JustText = 3,
    }

    public string Message => TextOf(_message);

    public Picture? Icon => _icon;

    public ExhibitionMode Mode => _mode;

    /// <summary>Chooses a random tip, by weight, for a player's experience: only tips with the highest minimum of battles that he has
    /// reached are used.</summary>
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
