namespace Duskroll.Data;

/// <summary>Bots that pass for players: each has a name, a clan and a country.</summary>
[RecordFolder("bot-identities")]
public sealed class EnhancedBotNamesDatabase : DataRecord
{
    private List<Entry> _names = [];

    public IReadOnlyList<Entry> Entries => _names;

    public Entry GetEntry() => _names.RandomElement();

    public sealed class Entry : IAfterReading
    {
        private const int LongestName = 15;

        private string _name = "";
        private string _clanName = "";
        private FlagData? _flag;

        /// <summary>Plain letters, digits and spaces; others are left out, and what is too long is cut.</summary>
        public string Name
        {
            get => _name;
            set => _name = Utils.Truncate(string.Concat(value.Where(c => char.IsAsciiLetterOrDigit(c) || c == ' ')), LongestName);
        }

        public string ClanName => _clanName;

        public FlagData? Flag => _flag;

        void IAfterReading.AfterReading() => Name = _name;
    }
}
