namespace Core;

/// What an event table holds under a name. The type of the record is the signature of the event.
public interface IEventInfo;
