namespace Core;

/// <summary>An entry in the event table. Its concrete type contains the signature of the event.</summary>
public interface IEventInfo;
