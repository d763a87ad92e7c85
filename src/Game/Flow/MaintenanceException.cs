namespace Veyra.Gameplay.Flow;

/// Nobody can play for now, for the reason that the service gives.
sealed class MaintenanceException(string reason) : Exception(reason);
