using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Microsoft.Extensions.Logging;
using SDL;
using static SDL.SDL3;

namespace Engine.Audio;

/// <summary>Hands the mix to the sound card. Without one the game plays on in silence.</summary>
sealed unsafe class AudioDevice : IDisposable
{
    readonly SDL_AudioStream* stream;
    readonly GCHandle mixer;

    AudioDevice(SDL_AudioStream* stream, GCHandle mixer)
    {
        this.stream = stream;
        this.mixer = mixer;
    }

    public static AudioDevice? Open(Mixer mixer, ILogger log)
    {
        GCHandle handle = GCHandle.Alloc(mixer);
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_AudioStream* stream = OpenStream(handle);
        if (stream == null)
        {
            // Only now does SDL notice that there is no sound card; its dummy driver takes the samples all the same.
            log.LogInformation("No sound card: {Cause}", SDL_GetError());
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, "dummy"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
            SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            stream = OpenStream(handle);
        }
        if (stream == null)
        {
            handle.Free();
            return null;
        }
        SDL_ResumeAudioStreamDevice(stream);
        return new AudioDevice(stream, handle);
    }

    static SDL_AudioStream* OpenStream(GCHandle mixer)
    {
        SDL_AudioSpec format = new() { format = SDL_AUDIO_F32, channels = 2, freq = Synth.Rate };
        return SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, GCHandle.ToIntPtr(mixer));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint mixer, SDL_AudioStream* stream, int needed, int total)
    {
        const int Chunk = 512;
        float* samples = stackalloc float[Chunk];
        for (int left = needed / sizeof(float); left > 0; left -= Chunk)
        {
            int count = Math.Min(left, Chunk) & ~1;
            ((Mixer)GCHandle.FromIntPtr(mixer).Target!).Render(new Span<float>(samples, count));
            SDL_PutAudioStreamData(stream, (nint)samples, count * sizeof(float));
        }
    }

    /// <summary>Songs stop where they are, and go on from there.</summary>
    public void Rest(bool rests)
    {
        if (rests)
            SDL_PauseAudioStreamDevice(stream);
        else
            SDL_ResumeAudioStreamDevice(stream);
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        mixer.Free();
    }
}
