/*
 * Marks items that UniquelyIdentifiedList and the sequence extensions find by their id.
 */
namespace Duskroll.Core.Ids;

public interface IUniquelyIdentified
{
    UniqueId UniqueId { get; }
}
