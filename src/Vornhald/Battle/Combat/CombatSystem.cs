namespace Vornhald.Battle.Combat;

/// <summary>A rule that looks at the hero in every tick.</summary>
abstract class CombatSystem : BattleSystem
{
    protected float Dt { get; private set; }
    /// <summary>None while no hero stands on the map.</summary>
    protected Entity Hero { get; private set; }
    protected Vector2 HeroPos { get; private set; }

    protected override bool Begin()
    {
        Dt = Clock.Delta;
        Hero = Services.CenterControlComponent.GetPlayerEntity;
        HeroPos = Services.CenterControlComponent.PlayerPosProp;
        return true;
    }
}

/// <summary>What happens to hits and to the hit. It all rests together with <see cref="DamageSystem"/>.</summary>
abstract class DamageStep : CombatSystem
{
    const float MostLuck = 30;
    DamageSystem? damage;

    protected float Lucky { get; private set; }
    /// <summary>As far as luck brings more drops.</summary>
    protected float DropLuck => Math.Min(Lucky, MostLuck);

    protected override void OnCreate() => damage = Battle.Frame.Find<DamageSystem>();

    protected override bool Begin()
    {
        base.Begin();
        Lucky = World.TryGet(Hero, out Player player) ? player.Lucky.Value : 0;
        return damage?.Enabled != false;
    }
}
