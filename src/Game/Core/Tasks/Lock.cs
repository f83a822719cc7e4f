using System.Collections;

namespace Duskroll.Core.Tasks;

/// <summary>A mutex for routines, first come, first served. A routine yields a ticket to wait for the lock, and disposes it in a finally
/// block to release it.</summary>
public sealed class Lock : IDisposable
{
    private readonly List<Ticket> _waiting = [];
    private Ticket? _holder;

    public bool IsLocked => _holder != null;

    public Ticket GetWaitTask() => new(this);

    /// <summary>Releases the lock, whoever holds it. Waiting routines keep their order.</summary>
    public void Dispose() => _holder = null;

    public sealed class Ticket : IAwaited, IDisposable
    {
        private readonly Lock _owner;

        internal Ticket(Lock owner)
        {
            _owner = owner;
            owner._waiting.Add(this);
        }

        object? IEnumerator.Current => null;

        /// <summary>Returns false once the ticket holds the lock.</summary>
        public bool MoveNext()
        {
            if (_owner._holder == this)
                return false;
            if (_owner.IsLocked || _owner._waiting.IndexOf(this) != 0)
                return true;
            _owner._waiting.RemoveAt(0);
            _owner._holder = this;
            return false;
        }

        void IAwaited.Abandon() => Dispose();

        void IEnumerator.Reset() => throw new NotSupportedException();

        /// <summary>Releases the lock, or leaves the queue.</summary>
        public void Dispose()
        {
            if (_owner._holder == this)
                _owner._holder = null;
            else
                _owner._waiting.Remove(this);
        }
    }
}
