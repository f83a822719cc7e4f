/*
 * Connect repeats single attempts until one succeeds. An attempt creates a client on the main
 * thread, waits for the broker in a background task and queues the outcome in _mainThreadActions,
 * which OnFrame empties. Success leads to OnConnected, which subscribes to the registered topics.
 * Requests to the broker go through Run, which chains them in the order of their calls. State is
 * changed only on the main thread, so background code must hand its results over.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using Duskroll.Core.Web;
using Duskroll.Players;
using Duskroll.Server;
using MQTTnet;
using MQTTnet.Formatter;
using MQTTnet.Protocol;
using Work = System.Threading.Tasks.Task;

namespace Duskroll.Social.Chat;

// The connection to the chat's MQTT broker. Events of its client arrive on other threads, are queued, and ignored unless they come from the
// current client.
public sealed partial class ChatController
{
    /// <summary>
    /// Also the pause before a failed download of the history is tried again.
    /// </summary>
    private const float SecondsBetweenAttempts = 5;

    /// <summary>
    /// Connect compares with this text to tell the expected case from real faults.
    /// </summary>
    private const string Nobody = "Not signed in, or no chat server";

    private static readonly TimeSpan _longestConnect = TimeSpan.FromSeconds(8);
    private static readonly TimeSpan _keepAlive = TimeSpan.FromSeconds(30);

    private static readonly MqttClientFactory _clients = new();

    /// <summary>
    /// The current client, or null after Disconnect until the next attempt creates one.
    /// </summary>
    private IMqttClient? _client;
    /// <summary>
    /// The end of the chain of requests. It starts completed, so that the first request needn't
    /// wait.
    /// </summary>
    private Work _lastOperation = Work.CompletedTask;
    private bool _isConnecting;
    private string? _fault;

    /// <summary>Password for the chat. It is valid only there and only for the current sign-in, so that nobody who intercepts it can use it
    /// elsewhere.</summary>
    private static string PassOf(UniqueId publicId)
    {
        var ticket = RoomTicket.Of(RoomTicket.Door.Chat, publicId, App.GetMetagameHandlerClient().AccessToken);
        return $"{ChatRooms.Game}:{Convert.ToHexString(ticket.ToBytes())}";
    }

    /// <summary>Retries until the connection is established.</summary>
    private IEnumerator Connect()
    {
        // Started by OnStart and again by OnFrame after a loss. A second loop would close the
        // client of the first, since each attempt begins with Disconnect.
        if (_isConnecting)
            yield break;
        _isConnecting = true;
        try
        {
            while (true)
            {
                ConnectionState = MqttConnectionState.Starting;
                var attempt = new ActionTask<string?>();
                ConnectTask(attempt);
                yield return attempt;
                if (attempt.Result == null)
                    yield break;
                // Not signed in yet: this is expected and not logged.
                if (attempt.Result != _fault && attempt.Result != Nobody)
                    Log.Warning($"Couldn't connect to the chat: {attempt.Result}");
                // Remembered so that a lasting fault is logged once and not at every attempt.
                // Nobody is remembered too: a timeout, then Nobody, then the same timeout gives
                // two warnings.
                _fault = attempt.Result;
                yield return Wait.Seconds(SecondsBetweenAttempts);
            }
        }
        finally
        {
            _isConnecting = false;
        }
    }

    /// <summary>A single attempt with a new client. Completes with an error message, or null on success.</summary>
    private void ConnectTask(ActionTask<string?> attempt)
    {
        Disconnect();
        var hosts = App.ChatHostInfo();
        if (!App.IsMetagameConnected || !hosts.IsValid || App.UserProfile is not { } profile)
        {
            attempt.Complete(Nobody);
            return;
        }
        // "chat:1883" gives colon 4 and port 1883. The last colon is used, so a host may contain
        // colons itself. A missing host, a sign or space in the port, or a port above 65535 is
        // refused.
        if (hosts.ChatServer.LastIndexOf(':') is not (> 0 and var colon)
            || !ushort.TryParse(hosts.ChatServer.AsSpan(colon + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var port))
        {
            attempt.Complete($"{hosts.ChatServer} is no address");
            return;
        }
        var (host, pass) = (hosts.ChatServer[..colon], PassOf(profile.PublicId));
        var validator = Host.Get<CertificateValidator>();
        var options = _clients.CreateClientOptionsBuilder()
            .WithProtocolVersion(MqttProtocolVersion.V310)
            .WithClientId(profile.PublicId.ToString())
            .WithCredentials(pass, pass)
            .WithCleanSession()
            .WithKeepAlivePeriod(_keepAlive)
            .WithTimeout(_longestConnect)
            .WithTcpServer(host, port)
            .WithTlsOptions(tls => tls.UseTls(hosts.UseSsl).WithTargetHost(host)
                .WithCertificateValidationHandler(
                    shown => validator.ValidateServerCertificate(this, shown.Certificate, shown.Chain, shown.SslPolicyErrors)))
            .Build();
        // The local variable keeps the handlers and the task below on this client, even when
        // _client has changed by the time they run.
        var client = _client = _clients.CreateMqttClient();
        client.ApplicationMessageReceivedAsync += arrived =>
        {
            Receive(arrived.ApplicationMessage.Topic, Encoding.UTF8.GetString(arrived.ApplicationMessage.Payload));
            return Work.CompletedTask;
        };
        client.DisconnectedAsync += end =>
        {
            // MQTTnet raises this event for a failed connect as well, which is already reported
            // through the attempt.
            if (end.ClientWasConnected)
                HandOver(client, OnConnectionLost);
            return Work.CompletedTask;
        };
        Log.Info($"Connecting to the chat at {hosts.ChatServer}");
        _ = Work.Run(async () =>
        {
            // The filter is compiled on first use, for which the first message would hold up several frames.
            ChatText.MaskLinks("a.b");
            string? fault = null;
            try
            {
                var answer = await client.ConnectAsync(options);
                // A refusal by the broker arrives as a result code, while network trouble and
                // timeouts are thrown. Both end up as the fault.
                if (answer.ResultCode != MqttClientConnectResultCode.Success)
                    fault = $"{answer.ResultCode}";
            }
            catch (Exception e)
            {
                fault = e.Message;
            }
            _mainThreadActions.Enqueue(() =>
            {
                // The connection may have been closed since the broker's answer.
                fault ??= client.IsConnected && client == _client ? null : "Connection lost immediately";
                if (fault == null)
                    OnConnected();
                // Completed after OnConnected, so the state is already set when Connect resumes
                // and ends.
                attempt.Complete(fault);
            });
        });
    }

    /// <summary>Called when the broker has accepted the connection.</summary>
    private void OnConnected()
    {
        Log.Info("Connected to the chat");
        (IsConnected, _fault) = (true, null);
        ConnectionState = MqttConnectionState.Connected;
        // Includes topics that were registered while there was no connection.
        foreach (var topic in _onSubscribedToTopic.Keys)
            Subscribe(topic);
    }

    private void OnConnectionLost()
    {
        IsConnected = false;
        _isSubscribedToTopic.Clear();
        // OnFrame notices the change from Connected to Disconnected and starts Connect again.
        ConnectionState = MqttConnectionState.Disconnected;
    }

    /// <summary>
    /// Leaves ConnectionState alone, so it doesn't cause a reconnection by itself; Reconnect calls
    /// OnConnectionLost for that. As _client is cleared before the client is closed in the
    /// background, HandOver drops the closing event.
    /// </summary>
    private void Disconnect()
    {
        if (_client is not { } client)
            return;
        (_client, IsConnected) = (null, false);
        _isSubscribedToTopic.Clear();
        _ = Work.Run(async () =>
        {
            try
            {
                if (client.IsConnected)
                    await client.DisconnectAsync(new MqttClientDisconnectOptions());
            }
            catch (Exception e)
            {
                Log.Warning($"Chat not connected {e.Message}");
            }
            client.Dispose();
        });
    }

    /// <summary>
    /// Needs a client, so callers first check IsConnected or _isSubscribedToTopic, which are both
    /// reset when it goes. The topic counts as subscribed only once the broker has answered and
    /// Subscribed has run.
    /// </summary>
    private void Subscribe(string topic)
    {
        Log.Info($"Subscribing to {topic}");
        var client = _client!;
        Run(async () =>
        {
            await client.SubscribeAsync(topic, MqttQualityOfServiceLevel.AtMostOnce);
            HandOver(client, () => Subscribed(topic));
        });
    }

    private void Unsubscribe(string topic)
    {
        var client = _client!;
        Run(() => client.UnsubscribeAsync(topic));
    }

    private void Publish(string topic, string text)
    {
        var client = _client!;
        Run(() => client.PublishStringAsync(topic, text));
    }

    /// <summary>Runs operations in order. Failures are ignored, since a message to a lost connection is lost anyway.</summary>
    private void Run(Func<Work> work)
    {
        // Each request awaits the one before, so a message published after a subscription is sent
        // after it. Failures are caught inside, since a faulted task would make all later requests
        // fail at their await. The field has no lock: call this on the main thread only.
        var former = _lastOperation;
        _lastOperation = Work.Run(async () =>
        {
            await former;
            try
            {
                await work();
            }
            catch (Exception e)
            {
                Log.Warning($"Chat request failed: {e.Message}");
            }
        });
    }

    /// <summary>
    /// The clients are compared when the action runs, not when it is queued, so a client replaced
    /// in between is noticed.
    /// </summary>
    private void HandOver(IMqttClient from, Action action) => _mainThreadActions.Enqueue(() =>
    {
        if (from == _client)
            action();
    });
}
