/*
 * Lets an object expose the UniqueId by which it is identified.
 */
namespace Duskroll.Core;

public interface IUniquelyIdentified
{
    UniqueId UniqueId { get; }
}
