/*
 * Carries the /re_login request, whose token must match the account's before Welcome.
 */
namespace Veyra.Server.Web;

sealed record ReturningLogin(ulong user_id, string? access_token, int routine);
