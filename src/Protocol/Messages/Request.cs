namespace Veyra.Protocol;

/// <summary>A message from the client that the server answers.</summary>
public sealed class Request<TRequest, TReply>(ModuleCmd module, ushort number) : Command<TRequest>(module, number)
    where TRequest : PbObj where TReply : PbObj;
