/*
 * Inherits PedCrashState unchanged, so type checks for a crash include it.
 */
namespace Veyra.World.Peds;

public sealed class PedRagdollState : PedCrashState;
