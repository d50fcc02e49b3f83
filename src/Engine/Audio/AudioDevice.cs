using Microsoft.Extensions.Logging;
using SDL;
using static SDL.SDL3;

namespace Engine.Audio;

/// <summary>
/// Hands the mix to the sound card, a little ahead: while memory is cleared the game stands still for a moment, but not the
/// card. Without one the game plays on in silence.
/// </summary>
sealed unsafe class AudioDevice : IDisposable
{
    const int Chunk = 512, FrameBytes = 2 * sizeof(float);
    /// <summary>How long the game may stand still without a gap in the sound, which is heard so much later.</summary>
    const int AheadMilliseconds = 60, EveryMilliseconds = 5;
    const int AheadBytes = Synth.Rate * AheadMilliseconds / 1000 * FrameBytes;
    /// <summary>A driver whose cards belong to a server, which may end before the game does.</summary>
    const string Served = "pulseaudio";
    const int LooksEvery = 2000; // milliseconds

    readonly bool hasServer = SDL_GetCurrentAudioDriver() == Served;
    readonly Lock turn = new();
    readonly Mixer mixer;
    readonly Thread feeder;
    /// <summary>None while there is no server.</summary>
    SDL_AudioStream* stream;
    long nextLook;
    bool rests;
    volatile bool isClosed;

    AudioDevice(SDL_AudioStream* stream, Mixer mixer)
    {
        this.stream = stream;
        this.mixer = mixer;
        feeder = new Thread(Feed) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.Highest };
        feeder.Start();
    }

    public static AudioDevice? Open(Mixer mixer, ILogger log)
    {
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_AudioStream* stream = OpenStream();
        if (stream == null)
        {
            // Only now does SDL notice that there is no sound card; its dummy driver takes the samples all the same.
            log.LogInformation("No sound card: {Cause}", SDL_GetError());
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, "dummy"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
            SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            stream = OpenStream();
        }
        if (stream == null)
            return null;
        SDL_ResumeAudioStreamDevice(stream);
        return new AudioDevice(stream, mixer);
    }

    static SDL_AudioStream* OpenStream()
    {
        SDL_AudioSpec format = new() { format = SDL_AUDIO_F32, channels = 2, freq = Synth.Rate };
        return SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
    }

    void Feed()
    {
        float* samples = stackalloc float[Chunk];
        for (; !isClosed; Thread.Sleep(EveryMilliseconds))
        {
            lock (turn)
            {
                while (SDL_GetAudioStreamQueued(stream) < AheadBytes)
                {
                    mixer.Render(new Span<float>(samples, Chunk));
                    if (!SDL_PutAudioStreamData(stream, (nint)samples, Chunk * sizeof(float)))
                        break; // it goes on unheard
                }
            }
        }
    }

    /// <summary>
    /// Is called once a frame. A server that ends takes its cards with it, and SDL doesn't look for the next one. Meanwhile no other
    /// driver may step in, which would take the card away from that.
    /// </summary>
    public void FindServer()
    {
        if (!hasServer || Environment.TickCount64 < nextLook)
            return;
        nextLook = Environment.TickCount64 + LooksEvery;
        int cards;
        SDL_free(SDL_GetAudioPlaybackDevices(&cards));
        if (cards > 0 && stream != null) // a new server may find its cards late
            return;
        lock (turn)
        {
            SDL_DestroyAudioStream(stream);
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, Served);
            SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            stream = OpenStream();
            Rest(rests);
        }
    }

    /// <summary>Songs stop where they are, and go on from there.</summary>
    public void Rest(bool rests)
    {
        this.rests = rests;
        if (rests)
            SDL_PauseAudioStreamDevice(stream);
        else
            SDL_ResumeAudioStreamDevice(stream);
    }

    public void Dispose()
    {
        isClosed = true;
        feeder.Join();
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
