using System.Collections;

namespace Duskroll.Core.Tasks;

/// <summary>Lets routines work one after another, in the order in which they asked. A routine yields a ticket, holds the lock when
/// it goes on, and disposes the ticket in a finally block.</summary>
public sealed class Lock : IDisposable
{
    private readonly List<Ticket> _waiting = [];
    private Ticket? _holder;

    public bool IsLocked => _holder != null;

    public Ticket GetWaitTask() => new(this);

    /// <summary>Forgets the holder; those who wait keep their order.</summary>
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

        /// <summary>False when the ticket has just taken the lock.</summary>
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

        /// <summary>Releases the lock, or withdraws from the queue. A ticket that does neither hold nor wait changes nothing.</summary>
        public void Dispose()
        {
            if (_owner._holder == this)
                _owner._holder = null;
            else
                _owner._waiting.Remove(this);
        }
    }
}
