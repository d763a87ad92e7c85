namespace Veyra.Protocol;

/// What a client asks, and what it gets for an answer.
public sealed class Request<TRequest, TReply>(ModuleCmd module, ushort number) : Command<TRequest>(module, number)
    where TRequest : PbObj where TReply : PbObj;
