/*
 * Gives access to a record's preview picture, which may be null.
 */
namespace Duskroll.Data;

public interface IThumbnail
{
    Picture? Thumbnail { get; }
}
