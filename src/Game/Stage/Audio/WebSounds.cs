namespace Veyra.Stage.Audio;

/// <summary>
/// Downloads sounds from the web. Only HTTPS addresses of listed hosts are allowed, also after redirects, and the size is limited.
/// </summary>
public sealed class WebSounds(HttpMessageHandler handler, params string[] hosts)
{
    const int Largest = 10 * 1024 * 1024, MostRedirects = 4;

    static readonly TimeSpan longestWait = TimeSpan.FromSeconds(20);

    readonly HttpClient client = new(handler) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Creates a handler for web requests that doesn't follow redirects by itself.</summary>
    public static HttpMessageHandler Handler() => new SocketsHttpHandler { AllowAutoRedirect = false };

    /// <summary>Downloads a sound. Throws an <see cref="HttpRequestException"/> with the reason if that isn't allowed or fails.</summary>
    public async Task<byte[]> Fetch(string address)
    {
        using var limit = new CancellationTokenSource(longestWait);
        if (!Uri.TryCreate(address, UriKind.Absolute, out var place))
            throw new HttpRequestException($"'{address}' isn't a valid address");
        for (var i = 0; i <= MostRedirects; i++)
        {
            if (place.Scheme != Uri.UriSchemeHttps || !hosts.Contains(place.Host, StringComparer.OrdinalIgnoreCase))
                throw new HttpRequestException($"sounds can't be loaded from {place.GetLeftPart(UriPartial.Authority)}");
            using var answer = await client.GetAsync(place, HttpCompletionOption.ResponseHeadersRead, limit.Token);
            if ((int)answer.StatusCode is >= 300 and < 400 && answer.Headers.Location is { } next)
            {
                place = new Uri(place, next);
                continue;
            }
            answer.EnsureSuccessStatusCode();
            return await Read(answer.Content, limit.Token);
        }
        throw new HttpRequestException($"{address} redirects too often");
    }

    /// <summary>Reads the content up to the size limit. The length stated by the server isn't trusted.</summary>
    static async Task<byte[]> Read(HttpContent content, CancellationToken cancel)
    {
        await using var stream = await content.ReadAsStreamAsync(cancel);
        var sound = new MemoryStream();
        var piece = new byte[64 * 1024];
        for (int count; (count = await stream.ReadAsync(piece, cancel)) > 0;)
        {
            if (sound.Length + count > Largest)
                throw new HttpRequestException($"the sound is larger than {Largest >> 20} MB");
            sound.Write(piece, 0, count);
        }
        return sound.ToArray();
    }
}
