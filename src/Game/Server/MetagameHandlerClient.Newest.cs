using System.Collections;

namespace Duskroll.Server;

// Where answers and pushes tell of the same thing, nothing older replaces what is newer.
public sealed partial class MetagameHandlerClient
{
    /// <summary>By push route the number of its last push, or of the last question whose answer was taken.</summary>
    private readonly Dictionary<string, int> _newest = [];
    private int _number;

    /// <summary>Asks for something that pushes of a route tell of, too. An answer is dropped and asked for again if such a push, or the
    /// answer to a later question, came after its own question. Ends in the frame in which the answer is taken.</summary>
    public IEnumerator AskNewest<T>(string pushRoute, Func<Task<T>> ask, Action<Task<T>> take)
    {
        while (true)
        {
            var (number, answer) = (++_number, ask());
            yield return answer;
            var newest = _newest.GetValueOrDefault(pushRoute);
            if (number < newest && !answer.IsFaulted)
                continue;
            _newest[pushRoute] = Math.Max(number, newest);
            take(answer);
            yield break;
        }
    }
}
