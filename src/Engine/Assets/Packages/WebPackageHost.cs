namespace Engine.Assets;

/// Downloads from a web address, and from a second one where the first fails. Time-outs are up to the caller, who sees
/// whether bytes still arrive, so the client must have none.
public sealed class WebPackageHost(HttpClient client, string address, string? fallback = null) : IPackageHost
{
    public async Task<Stream> OpenAsync(string fileName, bool fresh, CancellationToken cancel)
    {
        var file = fresh ? $"{fileName}?{DateTimeOffset.UtcNow.ToUnixTimeMilliseconds()}" : fileName;
        try
        {
            return await client.GetStreamAsync($"{address}/{file}", cancel);
        }
        catch (HttpRequestException) when (fallback != null && fallback != address)
        {
            return await client.GetStreamAsync($"{fallback}/{file}", cancel);
        }
    }
}
