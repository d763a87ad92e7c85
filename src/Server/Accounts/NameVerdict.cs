namespace Veyra.Server.Accounts;

/// <summary>Result of checking a name. The numbers are those that the client expects.</summary>
enum NameVerdict { Good, BadForm, Taken, Refused }
