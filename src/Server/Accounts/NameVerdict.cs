namespace Veyra.Server.Accounts;

/// What becomes of a name that somebody wants, as the client knows it.
enum NameVerdict { Good, BadForm, Taken, Refused }
