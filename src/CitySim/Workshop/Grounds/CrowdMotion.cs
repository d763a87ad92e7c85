/*
 * Selects the one movement that CrowdSquare.Update applies to its crowd.
 */
namespace CitySim.Workshop.Grounds;

public enum CrowdMotion { Idle, Walking, Running }
