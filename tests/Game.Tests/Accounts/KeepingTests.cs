using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Chat;
using Duskroll.LocalServer.Rooms;
using Duskroll.LocalServer.Storage;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Microsoft.Data.Sqlite;

namespace Duskroll.Tests.Accounts;

/// <summary>Recovery from damaged files, failed starts and wrong clocks, and files of earlier versions.</summary>
public sealed class KeepingTests : AccountServerTest
{
    /// <summary>A single wrong byte in the database, even within an id, may lose an account's document. Undamaged accounts keep their
    /// latest state; the others are restored from the last backup, if there is one, and their players get a letter, even if the server that
    /// restored the file stopped at once.</summary>
    [Theory]
    [InlineData("Damaged", 1, true, 70, 90)]
    [InlineData("Damaged", 1, true, 70, 90, true)]
    [InlineData("Damaged", 100, true, 70, 90)]
    [InlineData("\"Damaged\",\"countryFlagId\":\"", 1, true, 70, 90)]
    [InlineData("SQLite format", 100, true, 70, 70)]
    [InlineData("", 0, true, 70, 70)]
    [InlineData("SQLite format", 100, false, 0, 0)]
    public void ADamagedFileLocksNobodyOut(string place, int length, bool isCopied, int silver, int othersSilver, bool isCutOff = false)
    {
        var players = new UniqueId[2];
        foreach (ref var player in players.AsSpan())
        {
            SignIn();
            player = Profile.Id;
            Change(player => player.User.softCurrency = 70);
        }
        if (isCopied)
            Time.Advance(TimeSpan.FromMinutes(6));
        foreach (var id in players)
        {
            SignIn(id);
            Change(player => (player.User.softCurrency, player.User.name) = (90, id == players[0] ? "Damaged" : "Whole"));
        }
        RestartServer(damage: file =>
        {
            Spoil(file, place, length);
            if (isCutOff)
                new AccountFile(file).Dispose();
        });
        SignIn(players[1]);
        Assert.Equal(
            (othersSilver, isCopied && othersSilver == 70 ? 1 : 0), (Profile.SoftCurrency, Result(Client.GetUserEmails())!.emails!.Count));
        SignIn(players[0]);
        Assert.Equal((silver, isCopied ? 1 : 0), (Profile.SoftCurrency, Result(Client.GetUserEmails())!.emails!.Count));
    }

    /// <summary>A damaged legion is restored from the backup with its members. Without a backup, a simulated players' legion is created
    /// again.</summary>
    [Fact]
    public void OneWrongLetterEndsNoLegion()
    {
        SignIn();
        var (own, others) = (EnterLegion(), Server.Legions.Ranked().First(legion => legion.Name == "Late Ravens"));
        Time.Advance(TimeSpan.FromMinutes(6));
        RestartServer(damage: file => Spoil(file, "First Column\",", 2));
        Assert.Equal(Profile.PublicId, Server.Legions.Find(own)!.Owner);
        RestartServer(damage: file =>
        {
            File.Delete(file + ".last");
            Spoil(file, "Late Ravens\",", 2);
        });
        Assert.Equal(others.Members.Count, Server.Legions.Find(others.Id)!.Members.Count);
    }

    /// <summary>Earlier versions stored letters and battles uncompressed.</summary>
    [Fact]
    public void LettersAndBattlesOfAnEarlierVersionStay()
    {
        SignIn();
        var gift = UniqueId.Generate();
        RestartServer(damage: path =>
        {
            using var file = new AccountFile(path);
            var document = JsonNode.Parse(file.Read(Profile.Id))!;
            document["Letters"] = JsonSerializer.SerializeToNode<List<Email.UserEmail>>(
                [new() { emailId = gift, status = Email.EMAIL_AVAILABLE_REWARD, annex = new() { hardCurrency = 5 } }], AccountFile.Form);
            document["Battles"] = JsonSerializer.SerializeToNode<List<UserBattleHistory.Battle>>([new()], AccountFile.Form);
            file.Write(Profile.Id, Profile.PublicId, JsonSerializer.SerializeToUtf8Bytes(document), "{}");
        });
        SignIn(Profile.Id);
        var gold = Kept().hardCurrency;
        Assert.NotNull(Result(Client.ReceiveEmailReward(gift)));
        RestartServer();
        SignIn(Profile.Id);
        Assert.Null(Result(Client.ReceiveEmailReward(gift)));
        Assert.Equal(gold + 5, Kept().hardCurrency);
        Assert.Single(Result(Client.GetBattleHistory(Profile.PublicId))!.battleHistories!);
    }

    /// <summary>An account that somebody has edited has no checksum, so the server tries to read it, also what requests rarely
    /// need.</summary>
    [Fact]
    public void AnAccountThatWasEditedWronglyIsRestored()
    {
        SignIn();
        Time.Advance(TimeSpan.FromMinutes(6));
        RestartServer(damage: static path =>
        {
            using var file = new SqliteConnection($"Data Source={path};Pooling=False");
            file.Open();
            using var edit = file.CreateCommand();
            edit.CommandText = """
                UPDATE accounts SET document = CAST(replace(CAST(document AS TEXT), '"Letters":"', '"Letters":"AAAA') AS BLOB)
                """;
            Assert.Equal(1, edit.ExecuteNonQuery());
        });
        SignIn(Profile.Id);
        Assert.Single(Result(Client.GetUserEmails())!.emails!);
    }

    /// <summary>A backup is made at each start, for players whose sessions are short and end with a crash.</summary>
    [Fact]
    public void EachStartMakesACopy()
    {
        SignIn();
        Change(static player => player.User.softCurrency = 70);
        RestartServer();
        SignIn(Profile.Id);
        RestartServer(damage: static file => Spoil(file, "", 0));
        SignIn(Profile.Id);
        Assert.Equal(70, Profile.SoftCurrency);
    }

    /// <summary>On Windows, a backup can't be replaced while another program reads it.</summary>
    [Fact]
    public void ABackupThatCouldNotBeReplacedIsMadeLater()
    {
        var path = Path.Combine(Folder, "blocked.db");
        var block = Directory.CreateDirectory(path + ".last");
        using var accounts = new AccountFile(path, Time);
        Time.Advance(1);
        block.Delete();
        Time.Advance(TimeSpan.FromMinutes(5));
        Assert.True(File.Exists(path + ".last"));
    }

    /// <summary>The letter about a restored account doesn't end its player's absence.</summary>
    [Fact]
    public void WhoseAccountWasRestoredMeanwhileIsWelcomedBackToo()
    {
        SignIn();
        Time.Advance(TimeSpan.FromMinutes(6));
        Time.Offset += TimeSpan.FromDays(8);
        RestartServer(damage: static file => Spoil(file, "", 0));
        Time.Offset += TimeSpan.FromDays(2);
        SignIn(Profile.Id);
        Assert.Single(Result(Client.GetUserEmails())!.emails!);
        Change(static player => Assert.InRange(player.Now - player.Account.CameBack, TimeSpan.Zero, TimeSpan.FromHours(1)));
    }

    /// <summary>The backup that restores a legion may be older than a member's move to another one. The server that restored it may have
    /// been stopped right afterwards.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyComesBackIntoTwoLegions(bool isCutOff)
    {
        SignIn();
        EnterLegion();
        SignIn();
        var former = EnterLegion();
        Time.Advance(TimeSpan.FromMinutes(6));
        Change(player =>
        {
            var badge = new Duskroll.Players.Records.Clans.Metadata
            {
                icon = new() { background = Data.ClanBadgeBackgrounds[0].UniqueId, pattern = Data.ClanBadgePatterns[0].UniqueId },
                minimumRank = Data.Ranks[0].UniqueId,
            };
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
            Server.Legions.Leave(player, former);
            Server.Legions.Found(player, "Second Column", 2, badge);
        });
        RestartServer(damage: file =>
        {
            Spoil(file, "First Column\",", 2);
            if (isCutOff)
                new AccountFile(file).Dispose();
        });
        Assert.Null(Server.Legions.Find(former)!.Find(Profile.PublicId));
        Assert.Equal("Second Column", Server.Legions.Of(Profile.PublicId)!.Name);
    }

    /// <summary>The operator goes back to a backup after a crash. The write-ahead log that the crash has left belongs to the other
    /// file.</summary>
    [Fact]
    public void ABackupIsRestoredAfterACrash()
    {
        var (id, publicId, crashed) = (UniqueId.Generate(), UniqueId.Generate(), Path.Combine(Folder, "crashed"));
        var path = Path.Combine(Directory.CreateDirectory(Path.Combine(Folder, "running")).FullName, AccountServer.FileName);
        using (var file = new AccountFile(path))
            Write(file, 70);
        Directory.CreateDirectory(crashed);
        using (var file = new AccountFile(path))
        {
            for (var silver = 71; silver < 2000; silver++)
                Write(file, silver);
            foreach (var part in Directory.GetFiles(Path.GetDirectoryName(path)!))
                File.Copy(part, Path.Combine(crashed, Path.GetFileName(part)));
        }
        path = Path.Combine(crashed, AccountServer.FileName);
        File.Move(path + ".last", path + ".restored");
        using (var file = new AccountFile(path))
            Assert.Equal(70, AccountFile.Unpack(file.Read(id)!).User.softCurrency);
        // The operator changes his mind: what was put aside is whole.
        File.Move(path + ".damaged", path, overwrite: true);
        using (var file = new AccountFile(path))
            Assert.Equal(1999, AccountFile.Unpack(file.Read(id)!).User.softCurrency);
        // The second time nothing has crashed, and the file has no log.
        File.WriteAllText(path + ".damaged-wal", "of another file");
        File.Copy(path + ".last", path + ".restored");
        new AccountFile(path).Dispose();
        Assert.Equal([path + ".damaged"], Directory.GetFiles(crashed, "*.damaged*"));

        void Write(AccountFile file, int silver) => file.Write(
            id, publicId, AccountFile.Pack(new() { User = new() { id = id, publicId = publicId, softCurrency = silver } }), "{}");
    }

    /// <summary>The operator's copy broke off, or he has mixed up the accounts' backup with that of the chat.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AWrongBackupReplacesNothing(bool isOfChat)
    {
        var (id, path, chat) = (UniqueId.Generate(), Path.Combine(Folder, "kept.db"), Path.Combine(Folder, "talk.db"));
        using (var file = new AccountFile(path))
            file.Write(id, id, AccountFile.Pack(new() { User = new() { id = id, publicId = id, softCurrency = 70 } }), "{}");
        new ChatHistory(chat, Time).Dispose();
        File.WriteAllBytes(path + ".restored", isOfChat ? File.ReadAllBytes(chat) : File.ReadAllBytes(path + ".last")[..9000]);
        // Only the file itself is left to start with.
        File.Delete(path + ".last");
        // On a new machine, it may only be there because the game was tried out: the players would be newcomers.
        Assert.Throws<IOException>(() => new AccountFile(path));
        File.Delete(path + ".restored");
        using (var file = new AccountFile(path))
            Assert.Equal(70, AccountFile.Unpack(file.Read(id)!).User.softCurrency);
    }

    /// <summary>The operator restores a backup, but a server still runs. It would go on writing to the file that is put aside.</summary>
    [Fact]
    public void ABackupWaitsUntilNoServerUsesTheFile()
    {
        var path = Path.Combine(Folder, "kept.db");
        new AccountFile(path).Dispose();
        using (new AccountFile(path))
        {
            File.Copy(path + ".last", path + ".restored");
            Assert.Throws<FileInUseException>(() => new AccountFile(path));
        }
        Assert.True(File.Exists(path + ".restored"));
    }

    /// <summary>On a new machine, the operator's copy broke off, perhaps at once on a full disk. A server with no accounts would make all
    /// players newcomers.</summary>
    [Theory]
    [InlineData(9000)]
    [InlineData(0)]
    public void NoServerStartsEmptyInsteadOfADamagedBackup(int copied)
    {
        var (former, path) = (Path.Combine(Folder, "former.db"), Path.Combine(Folder, "new.db"));
        new AccountFile(former).Dispose();
        File.WriteAllBytes(path + ".restored", File.ReadAllBytes(former + ".last")[..copied]);
        for (var start = 0; start < 2; start++)
            Assert.Throws<IOException>(() => new AccountFile(path));
        File.Copy(former + ".last", path + ".restored", overwrite: true);
        new AccountFile(path).Dispose();
    }

    /// <summary>The first start fails because the disk is full; the next one, in the same process, must be able to open the file.</summary>
    [Fact]
    public void AStartThatFailsLeavesTheFileToTheNext()
    {
        var file = Path.Combine(Folder, "tried.db");
        Assert.Throws<IOException>(() => new AccountServer(Data, Time, file, rooms: static _ => throw new IOException("There is no room")));
        new AccountServer(Data, Time, file).Dispose();
    }

    /// <summary>The war is restored from a backup that was made before it ended.</summary>
    [Fact]
    public void NoWarIsWonTwice()
    {
        Time.Advance(TimeSpan.FromMinutes(6));
        Time.Offset += UntilMonday;
        Server.Legions.CatchUp();
        var before = Past();
        RestartServer(damage: static file => Spoil(file, "\"IsOver\":true", 1));
        Assert.Equal(before, Past());

        List<string> Past() =>
            [.. Server.Legions.Ranked().Select(legion => $"{legion.Name} has {legion.Medals} medals of {legion.Wars.Count} wars")];
    }

    /// <summary>Each file beside the database is readable but has a misspelt field.</summary>
    [Fact]
    public void WhatLiesBesideTheAccountsStopsNoServer()
    {
        SignIn();
        var (legion, folder) = (EnterLegion(), "");
        RestartServer(damage: file =>
        {
            folder = Path.GetDirectoryName(file)!;
            Write("waiting.json", $$"""{"Since":"{{Server.Now:O}}","Playxrs":[]}""");
            Write("squads.json", $$"""[{"Party":{"party":"{{legion}}","members":[{}]},"Legion":"{{legion}}","Playxrs":[]}]""");
            Write("results.json", """[{"BattlxId":"1"}]""");
        });
        Outage.End(Server, folder).GetAwaiter().GetResult();
        Assert.Empty(Server.Parties.Of(Server.Legions.Find(legion)!).parties!);
        using var rooms = new RoomHost(folder, Time);
        Assert.Empty(rooms.Untold);

        void Write(string name, string text) => File.WriteAllText(Path.Combine(folder, name), text);
    }

    /// <summary>The clock was a month ahead, because the player tried it out or by mistake.</summary>
    [Fact]
    public void ACalendarThatWasAheadBlocksNothing()
    {
        SignIn();
        var (free, place, crate) =
            (Data.Packs.First(pack => pack.BaseStoreInfo.FreeIap == true), Data.AdsPlacements.First(
                place => place.CurrencyReward.HardCurrency > 0), Data.Chests[0]);
        var isRight = Change(player => player.AddVipTime(TimeSpan.FromDays(40))).vipEndingDate;
        Time.Offset += TimeSpan.FromDays(31);
        SignIn(Profile.Id);
        Assert.True(Result(Client.OfflineMatchEnd(Battle(1))));
        Assert.NotNull(Result(Client.BuyPack(free.UniqueId, Store.Currency.FreeIap)));
        for (var i = 0; i < place.CycleLimit; i++)
            Assert.True(Result(Client.WatchedAd(place, App.ServerTime)));
        Change(player =>
        {
            player.CrateSlots[0] = new() { itemId = crate.UniqueId };
            player.StartOpening(0);
            player.SpendEnergy(player.User.energy);
            player.AddLoginPoints();
        });

        Time.Offset -= TimeSpan.FromDays(31);
        SignIn(Profile.Id);
        Assert.Equal(isRight!.Value, Kept().vipEndingDate!.Value, TimeSpan.FromMinutes(2));
        Time.Offset += TimeSpan.FromHours(25);
        SignIn(Profile.Id);
        Assert.True(Result(Client.OfflineMatchEnd(Battle(2))));
        Assert.NotNull(Result(Client.BuyPack(free.UniqueId, Store.Currency.FreeIap)));
        Assert.True(Result(Client.WatchedAd(place, App.ServerTime)));
        Change(player =>
        {
            Assert.True(player.User.energy >= player.MaxEnergy);
            player.OpenSlot(0, forGold: false);
            var points = player.User.vipPoints;
            player.AddLoginPoints();
            Assert.NotEqual(points, player.User.vipPoints);
        });

        JsonObject Battle(int kills) =>
            new MatchEndUserInfo { UserId = Profile.Id, Kills = kills }.CreatePlayerJson();
    }

    /// <summary>Overwrites bytes after the last occurrence of the text. An empty text empties the file.</summary>
    private static void Spoil(string file, string text, int length)
    {
        var bytes = text == "" ? [] : File.ReadAllBytes(file);
        if (text != "")
            bytes.AsSpan(bytes.AsSpan().LastIndexOf(Encoding.UTF8.GetBytes(text)) + text.Length, length).Fill((byte)'x');
        File.WriteAllBytes(file, bytes);
    }
}
