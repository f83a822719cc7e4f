using System.Collections;

namespace Duskroll.Server;

// Ordering of answers and pushes with the same content: an older one never overwrites a newer one.
public sealed partial class MetagameHandlerClient
{
    /// <summary>Sequence number of the last push, or of the last request whose answer was used, by push route.</summary>
    private readonly Dictionary<string, int> _newest = [];
    private int _number;

    /// <summary>Requests data that the server also pushes. An answer that a push or a later request has overtaken is dropped, and the
    /// request is sent again, unless it failed. The routine ends in the frame in which <paramref name="take"/> is called.</summary>
    public IEnumerator AskNewest<T>(string pushRoute, Func<Task<T>> ask, Action<Task<T>> take)
    {
        while (true)
        {
            var (number, answer) = (++_number, ask());
            yield return answer;
            var newest = _newest.GetValueOrDefault(pushRoute);
            if (number >= newest)
            {
                _newest[pushRoute] = number;
                take(answer);
                yield break;
            }
            if (answer.IsFaulted)
                yield break;
        }
    }
}
