using System.Numerics;

namespace Tests;

/// <summary>Plays a battle with the keyboard: keeps away from creatures, gathers what they drop, and takes what is offered.</summary>
sealed class Fighter(GameProcess game, Hands hands)
{
    const int Directions = 16;
    const float Step = 2.5f, TooNear = 4, Threat = 7;
    static readonly (string Key, Vector2 Direction)[] keys =
        [("w", Vector2.UnitY), ("s", -Vector2.UnitY), ("a", -Vector2.UnitX), ("d", Vector2.UnitX)];

    /// <summary>What is pressed as soon as a form shows it, the first that can be.</summary>
    static readonly (string Form, string[] Buttons)[] answers =
    [
        ("BeginnerUIForm", ["GoOn"]),
        ("RewardUIForm", ["Mask"]),
        ("LevelUpChooseUIForm", ["UpgradePartItem"]),
        ("TreasureChestUIForm", ["Take", "Confirm", "NewWeapon", "Chest"]),
        ("BattleFinishUIForm", ["Reborn", "Comfirm", "Leave"]),
    ];

    readonly HashSet<string> held = [];
    readonly HashSet<string> photographed = [];
    Vector2 last;

    /// <summary>Forms that have asked for something so far.</summary>
    public IReadOnlyCollection<string> Seen => photographed;

    /// <summary>Fights until the result shows, or the condition holds.</summary>
    public void Fight(Func<GameView, bool> until, double seconds)
    {
        try
        {
            game.WaitFor("end of the fight", view =>
            {
                if (view.Forms.Contains("ResultUIForm") || until(view))
                    return true;
                if (Array.Find(answers, answer => view.Forms.Contains(answer.Form)) is { Form: not null } asked)
                    Answer(view, asked.Form, asked.Buttons);
                else if (view.Battle != null)
                    Steer(Choose(view.Battle));
                return false;
            }, seconds);
        }
        finally
        {
            Steer(Vector2.Zero);
        }
    }

    void Answer(GameView view, string form, string[] buttons)
    {
        Steer(Vector2.Zero);
        if (buttons.All(button => view.Find(button) == null))
            return;
        if (photographed.Add(form))
        {
            Thread.Sleep(500); // until it has come
            game.Photograph(form);
            view = game.Look();
        }
        game.TryClick(view, buttons);
    }

    void Steer(Vector2 direction)
    {
        last = direction;
        foreach ((string key, Vector2 way) in keys)
        {
            bool down = Vector2.Dot(direction, way) > 0.38f;
            if (down ? held.Add(key) : held.Remove(key))
                hands.Key(key, down);
        }
    }

    Vector2 Choose(BattleView battle)
    {
        var hero = new Vector2(battle.Hero[0], battle.Hero[1]);
        Vector2 best = Vector2.Zero;
        float most = float.MinValue;
        for (int i = 0; i < Directions; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / Directions);
            var direction = new Vector2(cosine, sine);
            float worth = Worth(battle, hero + direction * Step) + Vector2.Dot(direction, last) * 0.2f;
            if (worth > most)
                (most, best) = (worth, direction);
        }
        return best;
    }

    static float Worth(BattleView battle, Vector2 place)
    {
        static float To(float[] thing, Vector2 place) => Vector2.Distance(new Vector2(thing[0], thing[1]), place);
        float worth = 0;
        foreach (float[] enemy in battle.Enemies)
        {
            float distance = To(enemy, place);
            if (distance > Threat)
                continue;
            worth -= 1 / (distance * distance + 0.2f) + Math.Max(0, TooNear - distance) * 0.5f;
        }
        return worth + battle.Gems.Sum(gem => 0.8f / (To(gem, place) + 1)) + battle.Chests.Sum(chest => 12 / (To(chest, place) + 1));
    }
}
