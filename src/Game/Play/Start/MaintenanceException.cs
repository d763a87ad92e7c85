namespace Veyra.Play.Start;

/// <summary>Thrown if the login service is closed. The message is the reason that it gives.</summary>
sealed class MaintenanceException(string reason) : Exception(reason);
