namespace Engine.Entities;

/// Part of a group in which a system runs.
public enum Place { First, Middle, Last }
