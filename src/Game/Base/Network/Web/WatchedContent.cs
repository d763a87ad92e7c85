using System.Net;
using System.Net.Http.Headers;

namespace Veyra.Base.Network;

/// <summary>
/// The content of a file upload that reports its progress, from 0 to 1. The callback is called on the threads that send it.
/// </summary>
sealed class WatchedContent : HttpContent
{
    const int Piece = 64 << 10;

    readonly FileStream file;
    readonly Action<float> progress;

    internal WatchedContent(FileStream file, Action<float> progress)
    {
        (this.file, this.progress) = (file, progress);
        Headers.ContentType = new MediaTypeHeaderValue("application/octet-stream");
    }

    protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
    {
        var piece = new byte[Piece];
        for (int read; (read = await file.ReadAsync(piece).ConfigureAwait(false)) > 0; progress((float)file.Position / file.Length))
            await stream.WriteAsync(piece.AsMemory(0, read)).ConfigureAwait(false);
    }

    protected override bool TryComputeLength(out long length)
    {
        length = file.Length;
        return true;
    }
}
