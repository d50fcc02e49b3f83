namespace Vornhald.Battle.Weapons;

/// <summary>What all weapons of a battle have in common.</summary>
public sealed class WeaponControl : IDisposable
{
    readonly List<SoundInstance> sounds = [];

    /// <summary>Whether weapons work. While it is off nobody fires and no weapon cools down; what flies already goes on.</summary>
    public bool EnableGenerateJob { get; set; } = true;

    /// <summary>Ends one reason to rest. There may be another: they are too hot, or the hero lies about in pieces.</summary>
    internal void GoOn(BattleContext battle)
    {
        battle.World.TryGet(battle.Hero, out OverloadChipPropState chip);
        EnableGenerateJob = !chip.ColdState && !battle.World.Has<SelfAssemblyState>(battle.Hero);
    }

    /// <summary>A sound that goes on until it is stopped, or until the battle ends.</summary>
    internal SoundInstance Keep(SoundInstance sound)
    {
        sounds.RemoveAll(static old => !old.IsPlaying);
        sounds.Add(sound);
        return sound;
    }

    public void Dispose() => sounds.ForEach(static sound => sound.Stop());
}
