namespace Engine.Entities;

/// <summary>Part of a group in which a system runs. The parts run in this order.</summary>
public enum Place { First, Middle, Last }
