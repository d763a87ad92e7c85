/*
 * Holds one language's news, which in-play notices send as title and content.
 */
namespace Veyra.Server.Web;

sealed record News(string Title, string Content);
