/*
 * Starts the chosen servers in one process and keeps them running until a signal asks it to end.
 * Main turns the arguments into settings, Serve opens the folder and the log and turns expected
 * failures into exit codes, and Run owns the servers. Options of the account server are collected
 * as actions, because it doesn't exist yet while arguments are read; Run applies them after its
 * start. The servers share one folder, and all but the content server share the clock that
 * --time-ahead can shift.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Security.Cryptography.X509Certificates;
using System.Threading;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Chat;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.LocalServer.Rooms;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer;

/// <summary>Runs the servers in a process of their own. Each can be stopped and started again while games are running.</summary>
internal static class Program
{
    private const string Usage = """
        Duskroll.LocalServer [content] [accounts] [rooms] [chat]     these servers; without a name all of them
          --folder FOLDER     where they keep things, instead of where ./play does
          --time-ahead 3d     their calendar is ahead (d, h, m)
          --try-purchases     games of this machine may simulate purchases with real money
          --try-sign-in       games of this machine may simulate sign-ins at Google and other services
          --try-promotions    games of this machine ask for a rating in a store, and recommend another game
          --for-developers    players may change the date, and give themselves items
          --suspect NUMBER    treat the player with this number as a bot, until he has solved a captcha
          --open              let other machines connect, see docs/host.md; each process needs it
        """;

    /// <summary>
    /// The names accepted as arguments. Their order here is also the order in the log's name:
    /// "rooms accounts" gives log-accounts-rooms.
    /// </summary>
    private static readonly string[] _servers = ["content", "accounts", "rooms", "chat"];

    /// <summary>
    /// Returns 0 after --help or an orderly end, and 1 for wrong arguments or a failure that Serve
    /// catches.
    /// </summary>
    private static int Main(string[] arguments)
    {
        // What the servers send and store doesn't depend on the host's language.
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        var (folder, time, isOpen, triesPromotions, wanted) =
            (Path.Combine(UserFolder.Find("Duskroll"), "served"), TimeProvider.System, false, false, new HashSet<string>());
        // Options of the account server.
        var wishes = new List<Action<AccountServer>>();
        // An option with a value advances the index past it. When the value is missing at the end,
        // the length check fails and the option falls through to the last branch, which reports it
        // as incomplete.
        for (var i = 0; i < arguments.Length; i++)
        {
            if (arguments[i] == "--folder" && i + 1 < arguments.Length)
                folder = arguments[++i];
            else if (arguments[i] == "--time-ahead" && i + 1 < arguments.Length)
            {
                try
                {
                    time = new TimeAhead(time, TimeAhead.Parse(arguments[++i]));
                }
                catch (ArgumentException e)
                {
                    Console.Error.WriteLine(e.Message);
                    return 1;
                }
            }
            else if (arguments[i] == "--suspect" && i + 1 < arguments.Length)
                wishes.Add(FlagAsBot(arguments[++i]));
            else if (arguments[i] == "--open")
                isOpen = true;
            else if (arguments[i] == "--try-purchases")
                wishes.Add(static accounts => accounts.Pages!.EnableTrialPayments());
            else if (arguments[i] == "--try-sign-in")
                wishes.Add(static accounts => accounts.Pages!.EnableTrialSignIns());
            else if (arguments[i] == "--for-developers")
                wishes.Add(static accounts => accounts.IsForDevelopers = true);
            else if (arguments[i] == "--try-promotions")
                triesPromotions = true;
            else if (arguments[i] is "--help" or "-h")
            {
                Console.WriteLine(Usage);
                return 0;
            }
            else if (_servers.Contains(arguments[i]))
                wanted.Add(arguments[i]);
            else
            {
                Console.Error.WriteLine($"Unknown or incomplete option: {arguments[i]}\n{Usage}");
                return 1;
            }
        }
        // No name means all servers. As wanted is a set, a repeated name counts once, and Serve
        // can compare the counts to see whether all are wanted.
        return Serve(folder, time, isOpen, wanted.Count == 0 ? [.. _servers] : wanted, triesPromotions, wishes);
    }

    /// <summary>Runs the servers until they are stopped, and returns the exit code. Errors that the operator can fix are logged in one
    /// line, without a stack trace.</summary>
    private static int Serve(
        string folder, TimeProvider time, bool isOpen, HashSet<string> wanted, bool triesPromotions, List<Action<AccountServer>> wishes)
    {
        // Declared outside the try block for the finally block, which runs after the catch blocks,
        // so the log is still open when they report an error. It stays null when the folder can't
        // be opened.
        ServerLog? log = null;
        try
        {
            folder = OpenFolder(folder);
            // Processes that share a folder but run different servers get logs with different
            // names.
            log = new ServerLog(
                folder, wanted.Count == _servers.Length ? "log" : $"log-{string.Join('-', _servers.Where(wanted.Contains))}");
            Log.Info($"Everything is kept in {folder}, this log too");
            Run(folder, time, isOpen, wanted, triesPromotions, wishes);
            Log.Info("The servers have ended");
            return 0;
        }
        catch (UnauthorizedAccessException e)
        {
            // This exception isn't an IOException, so it needs a catch of its own. The message
            // from OpenFolder ends in one full stop, and the advice follows it as a new sentence.
            Log.Error($"{e.Message} Give this user the right to read and write there, or choose another place with --folder");
            return 1;
        }
        catch (Exception e) when (e is IOException or SqliteException)
        {
            Log.Error(e.Message);
            return 1;
        }
        finally
        {
            log?.Dispose();
        }
    }

    /// <summary>Creates the folder if it is missing. Throws an <see cref="UnauthorizedAccessException"/> when no files can be created in
    /// it.</summary>
    private static string OpenFolder(string folder)
    {
        try
        {
            folder = Directory.CreateDirectory(folder).FullName;
            // Creating a file shows whether this user can write here, which an existing folder
            // alone doesn't. The process id keeps processes that start together from using the
            // same name, and the file is deleted when the method returns.
            using var _ = File.Create(Path.Combine(folder, $"test-{Environment.ProcessId}"), 1, FileOptions.DeleteOnClose);
            return folder;
        }
        catch (IOException e)
        {
            // The disk is read-only, for example.
            throw new UnauthorizedAccessException($"{e.Message.TrimEnd('.')}.", e);
        }
    }

    private static void Run(
        string folder, TimeProvider time, bool isOpen, HashSet<string> wanted, bool triesPromotions, List<Action<AccountServer>> wishes)
    {
        // Everything declared with using here is disposed in reverse order, so the account server
        // ends before the HTTP host and the certificate it was given. This host gets the system's
        // time, so its root path returns the real time even with --time-ahead.
        using var content = wanted.Contains("content") ? new HttpHost(TimeProvider.System, RemoteServers.ContentPort, isOpen) : null;
        if (content != null)
        {
            // LocalServers reads the catalogue in a background task. Here the start waits for it,
            // and an error ends Run before the other servers start.
            _ = new AssetServer(content, Path.Combine(folder, AssetServer.FolderName)).Catalogue;
            Log.Info($"The content is served at port {RemoteServers.ContentPort}");
        }
        // Exists just when the accounts are wanted, so the null check below also decides whether
        // the account server starts.
        using var pages = wanted.Contains("accounts") ? new HttpHost(time, RemoteServers.PagesPort, isOpen) : null;
        // Null without --open. The account server passes on whether there is one to RemoteRooms
        // and RemoteChat, judging by the option of its own process.
        using var certificate = isOpen ? ServerCertificate.Open(folder) : null;
        using var rooms = wanted.Contains("rooms") ? StartRooms(folder, time, isOpen) : null;
        using var chat = wanted.Contains("chat") ? StartChat(folder, time, certificate) : null;
        using var accounts = pages != null ? StartAccounts(folder, time, certificate, pages) : null;
        using var promotion = triesPromotions && accounts != null ? new TrialPromotion(accounts) : null;
        // Applied in the order of the arguments. Without the account server they have no effect,
        // as with --try-promotions.
        if (accounts != null)
            wishes.ForEach(wish => wish(accounts));
        if (isOpen)
            TellHowToComeIn(folder);
        else
            Log.Info("Only games of this machine may come in; --open lets others in");
        // Declared before the registrations, and so disposed after them, because their handler
        // sets it.
        using var end = new ManualResetEventSlim();
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        using var closed = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop);
        end.Wait();
        // Has to come before the method returns, while the account server isn't disposed yet.
        // StartAccounts calls the counterpart, Outage.End, at the next start.
        if (accounts != null)
            Outage.Begin(accounts, folder);

        void Stop(PosixSignalContext signal)
        {
            // Without this the signal's default action would end the process, and neither the code
            // after the wait nor the disposal would run.
            signal.Cancel = true;
            end.Set();
        }
    }

    private static void TellHowToComeIn(string folder)
    {
        var addresses = RemoteServers.FindAddresses();
        Log.Info("Other machines may come in. All players start the game with --server "
            + $"{(addresses.Count > 0 ? string.Join(" or ", addresses) : "and this machine's address")}, on this machine also with "
            + $"--server localhost; those on other machines need the file {Path.Combine(folder, ServerCertificate.PublicFile)}");
        Log.Info($"The firewall has to let in the TCP ports {RemoteServers.ContentPort} to {RemoteServers.ChatHistoryPort} and the UDP "
            + $"ports {RemoteServers.FirstRoomPort} to {RemoteServers.LastRoomPort}. For friends outside your network, forward these in "
            + "your router, and tell them its public IPv4 address");
    }

    /// <summary>
    /// Only keeps the number; the call happens when Run applies the wishes.
    /// </summary>
    private static Action<AccountServer> FlagAsBot(string number) => accounts => accounts.FlagAsBot(number);

    private static RoomHost StartRooms(string folder, TimeProvider time, bool isOpen)
    {
        var server = new RoomHost(folder, time, isOpen);
        Log.Info(isOpen
            ? $"Battles are fought at the UDP ports {RemoteServers.FirstRoomPort} to {RemoteServers.LastRoomPort}"
            : "Battles are fought here, each at a UDP port of its own");
        return server;
    }

    private static ChatHost StartChat(string folder, TimeProvider time, X509Certificate2? certificate)
    {
        var server = new ChatHost(time, folder, RemoteServers.ChatPort, RemoteServers.ChatHistoryPort, certificate);
        Log.Info($"The chat is served at the ports {server.Chat.Port} and {server.Chat.HistoryPort}");
        return server;
    }

    private static AccountServer StartAccounts(string folder, TimeProvider time, X509Certificate2? certificate, HttpHost pages)
    {
        var server = new AccountServer(GameContent.Read(), time, Path.Combine(folder, AccountServer.FileName),
            RemoteServers.AccountsPort, certificate, pages,
            rooms => new RemoteRooms(rooms, folder, certificate != null));
        // Set after construction, because RemoteChat needs the ChatAccounts of the finished
        // server.
        server.Chat = new RemoteChat(
            server.ChatAccounts, folder, RemoteServers.ChatPort, RemoteServers.ChatHistoryPort, certificate != null);
        Log.Info($"The accounts are served at the ports {server.Port} and {server.Pages!.Port}");
        // Waits for the end of the outage, so that an error reaches Serve and Run doesn't go on
        // before it is done.
        Outage.End(server, folder).GetAwaiter().GetResult();
        return server;
    }
}
