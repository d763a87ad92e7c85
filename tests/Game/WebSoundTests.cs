/*
 * Tests how sounds come in from outside: which addresses may be loaded, and how MP3 data is
 * decoded. Web replaces the network and answers by path alone, so refusing a host or a scheme is
 * entirely up to WebSounds. It also returns redirects as they are, which leaves following and
 * checking them to WebSounds.
 */
using System.Net;
using Engine.Sound;

namespace GameTests;

public class WebSoundTests
{
    [Theory]
    [InlineData("https://good.example/a.mp3", null)]
    [InlineData("https://good.example/moved", null)]
    [InlineData("http://good.example/a.mp3", "loaded from http://good.example")]
    [InlineData("https://bad.example/a.mp3", "loaded from https://bad.example")]
    [InlineData("https://good.example/away", "loaded from https://bad.example")]
    [InlineData("https://good.example/open", "loaded from http://good.example")]
    [InlineData("https://good.example/circle", "redirects too often")]
    [InlineData("https://good.example/large", "larger than 10 MB")]
    [InlineData("https://good.example/gone", "404")]
    [InlineData("nonsense", "valid address")]
    public async Task Sounds_are_only_loaded_from_listed_hosts_and_up_to_a_size_limit(string address, string? fault)
    {
        // Only the host is listed. The cases show that https is required as well, both for the
        // first address and for the target of a redirect.
        var web = new WebSounds(new Web(), "good.example");
        if (fault == null)
            Assert.Equal(3, (await web.Fetch(address)).Length);
        else
            Assert.Contains(fault, (await Assert.ThrowsAsync<HttpRequestException>(() => web.Fetch(address))).Message);
    }

    [Fact]
    public void An_mp3_file_is_decoded_completely_and_other_data_is_refused()
    {
        // Frames of silence, which consist of a header and zeros.
        var frames = new byte[417 * 40];
        for (var at = 0; at < frames.Length; at += 417)
            new byte[] { 0xFF, 0xFB, 0x90, 0xC0 }.CopyTo(frames, at);
        // 40 frames of 1152 samples are 46,080 samples, or 1.04 s at 44,100 Hz. The ranges below
        // leave room for a decoder that drops a few frames at the start.
        ISampleSource samples = new Mp3Samples(frames);
        Assert.Equal((1, 44100), (samples.Channels, samples.Rate));
        Assert.InRange(samples.Seconds, 0.9f, 1.2f);
        var piece = new short[4410];
        var count = 0;
        // A read may fill less than the whole array, so the returned counts are added up until one
        // is 0.
        for (int read; (read = samples.Read(piece)) > 0;)
            count += read;
        Assert.InRange(count, 40000, 47000);
        // Zeros contain no frame header. The constructor must already throw, not the first read.
        Assert.ThrowsAny<Exception>(() => new Mp3Samples(new byte[5000]));
    }

    sealed class Web : HttpMessageHandler
    {
        /// <summary>
        /// The host is ignored, so bad.example would deliver its three bytes if it were asked. The
        /// 11 &lt;&lt; 20 bytes of the large answer are 11 MB, just above the limit.
        /// </summary>
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel) =>
            Task.FromResult(request.RequestUri!.AbsolutePath switch
            {
                "/a.mp3" => new HttpResponseMessage { Content = new ByteArrayContent(new byte[3]) },
                "/moved" => To("/a.mp3"),
                "/away" => To("https://bad.example/a.mp3"),
                "/open" => To("http://good.example/a.mp3"),
                "/circle" => To("/circle"),
                "/large" => new HttpResponseMessage { Content = new ByteArrayContent(new byte[11 << 20]) },
                _ => new HttpResponseMessage(HttpStatusCode.NotFound),
            });

        static HttpResponseMessage To(string place) =>
            new(HttpStatusCode.Found) { Headers = { Location = new Uri(place, UriKind.RelativeOrAbsolute) } };
    }
}
