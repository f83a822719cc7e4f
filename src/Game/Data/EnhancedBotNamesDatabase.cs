namespace Duskroll.Data;

/// <summary>Identities for bots that look like players, with name, clan and country.</summary>
[RecordFolder("bot-identities")]
public sealed class EnhancedBotNamesDatabase : DataRecord
{
    private List<Entry> _names = [];

    public IReadOnlyList<Entry> Entries => _names;

    public Entry GetEntry() => _names.RandomElement();

    public sealed class Entry : IAfterReading
    {
        private const int MaxNameLength = 15;

        private string _name = "";
        private string _clanName = "";
        private FlagData? _flag;

        /// <summary>Setting it removes all characters except letters, digits and spaces, and truncates the name.</summary>
        public string Name
        {
            get => _name;
            set => _name = Utils.Truncate(string.Concat(value.Where(c => char.IsAsciiLetterOrDigit(c) || c == ' ')), MaxNameLength);
        }

        public string ClanName => _clanName;

        public FlagData? Flag => _flag;

        void IAfterReading.AfterReading() => Name = _name;
    }
}
