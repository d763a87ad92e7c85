namespace Veyra.Play.Start;

/// Nobody can play for now, for the reason that the service gives.
sealed class MaintenanceException(string reason) : Exception(reason);
