/*
 * Posts JSON and fetches text through one shared HttpClient. The public methods only build a
 * request; Send checks its address, applies the time limit and turns the outcome into a result.
 * PlatformService relies on the two kinds of failure: it retries after a failed result but gives
 * up on an HttpRequestException.
 */
using System.Net.Http.Headers;
using System.Net.Security;
using System.Net;
using System.Text;
using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>
/// Sends requests to the web services. Throws if the service refuses a request, such as with status 404 or 500. Returns a failed result if
/// the service can't be reached.
/// </summary>
public static class HttpProxy
{
    /// <summary>
    /// Covers sending and reading the body. PlatformService stops waiting after 10 seconds, so this
    /// limit ends the request it abandoned.
    /// </summary>
    static readonly TimeSpan longestAnswer = TimeSpan.FromSeconds(15);

    /// <summary>The client for all web requests. It has no time limit of its own.</summary>
    public static HttpClient Client { get; } = new(new HttpClientHandler
    {
        // Self-hosted servers have self-signed certificates.
        ServerCertificateCustomValidationCallback = static (request, certificate, _, errors) =>
            errors == SslPolicyErrors.None || NetManager.KnownServers.Trusts(KnownServers.NameOf(request.RequestUri!), certificate),
    })
    {
        // Send cancels through a token instead, so that the limit follows NetManager.Clock.
        Timeout = Timeout.InfiniteTimeSpan,
    };

    public static Task<Result<string>> PostAsync(string url, string json)
    {
        var content = Json(json);
        content.Headers.Add("m-device-id", DeviceId.Value);
        content.Headers.Add("m-platform", "android");
        return Send(nameof(PostAsync), new HttpRequestMessage(HttpMethod.Post, url) { Content = content });
    }

    public static Task<Result<string>> UploadJsonFile(string url, string jsonContent) =>
        Send(nameof(UploadJsonFile), new HttpRequestMessage(HttpMethod.Post, url) { Content = Json(jsonContent) });

    public static Task<Result<string>> DownloadJsonFile(string url) =>
        Send(nameof(DownloadJsonFile), new HttpRequestMessage(HttpMethod.Get, url));

    static ByteArrayContent Json(string text)
    {
        var content = new ByteArrayContent(Encoding.UTF8.GetBytes(text));
        content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        return content;
    }

    static async Task<Result<string>> Send(string operation, HttpRequestMessage request)
    {
        // Plain http passes only for loopback hosts. Send is async, so this exception surfaces
        // when the task is awaited.
        if (request.RequestUri is { Scheme: "http", IsLoopback: false } open)
            throw new InvalidOperationException(
                $"Requests to {open.Host} must use https instead of http, because they may contain secrets.");
        using var limit = new CancellationTokenSource(longestAnswer, NetManager.Clock);
        try
        {
            using var response = await Client.SendAsync(request, limit.Token);
            // Throws outside 200 to 299 with StatusCode set, which the catch filter lets through
            // to the caller. A 204 passes here but becomes a failed result below.
            response.EnsureSuccessStatusCode();
            if (response.StatusCode == HttpStatusCode.OK)
                return new Result<string>(await response.Content.ReadAsStringAsync(limit.Token));
            MLog.Error?.Log(LogModule.Net + "HttpProxy " + operation + ": " + response.StatusCode.ToString());
            return new Result<string>(new ErrorData { msg = "HttpStatus not OK" });
        }
        catch (Exception exception) when (exception is HttpRequestException { StatusCode: null } or OperationCanceledException)
        {
            // Reached when no status came, for example on a refused connection or rejected
            // certificate, or when the time limit expired.
            MLog.Exception(exception);
            return new Result<string>(new ErrorData { msg = "response error" });
        }
    }
}
