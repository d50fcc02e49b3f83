using System.Runtime.InteropServices;

namespace Ecs;

/// <summary>
/// Carries out what the workers recorded. Each worker's list is in order already, so merging them gives the order of
/// pass and place in the query, whatever the number of workers.
/// </summary>
sealed class Commands(World world, Job[] jobs)
{
    readonly int[] next = new int[jobs.Length];

    public void Play()
    {
        Array.Clear(next);
        try
        {
            while (Earliest() is var worker && worker >= 0)
            {
                Job job = jobs[worker];
                ReadOnlySpan<Command> recorded = CollectionsMarshal.AsSpan(job.Recorded);
                int first = next[worker];
                int end = first + 1;
                while (end < recorded.Length && recorded[end].Pass == recorded[first].Pass
                    && recorded[end].Index == recorded[first].Index)
                    end++;
                Play(job, recorded[first..end]);
                next[worker] = end;
            }
        }
        finally
        {
            foreach (Job job in jobs)
                job.Clear(); // also what comes after a mistake: what has been done must not be done again
        }
    }

    int Earliest()
    {
        int earliest = -1;
        (long Pass, int Index) best = default;
        for (int worker = 0; worker < next.Length; worker++)
        {
            List<Command> recorded = jobs[worker].Recorded;
            if (next[worker] == recorded.Count)
                continue;
            Command command = recorded[next[worker]];
            if (earliest < 0 || command.Pass < best.Pass || command.Pass == best.Pass && command.Index < best.Index)
                (earliest, best) = (worker, (command.Pass, command.Index));
        }
        return earliest;
    }

    void Play(Job job, ReadOnlySpan<Command> commands)
    {
        for (int i = 0; i < commands.Length;)
        {
            Command command = commands[i];
            switch (command.Kind)
            {
                case CommandKind.Create:
                    world.Place(command.Entity, world.Archetypes.Bare);
                    i++;
                    break;
                case CommandKind.Spawn:
                    world.Spawn(job.Templates[command.Slot], command.Entity);
                    i++;
                    break;
                case CommandKind.Kill:
                    world.Destroy(command.Entity);
                    i++;
                    break;
                default:
                    i += Change(job, commands[i..]);
                    break;
            }
        }
    }

    /// <summary>Adds and writes for one entity make a single move; so do removals.</summary>
    int Change(Job job, ReadOnlySpan<Command> commands)
    {
        Entity entity = commands[0].Entity;
        bool removes = commands[0].Kind == CommandKind.Remove;
        int count = 1;
        while (count < commands.Length && commands[count].Entity == entity
            && commands[count].Kind is CommandKind.Add or CommandKind.Put or CommandKind.Set or CommandKind.Append or CommandKind.Remove
            && commands[count].Kind == CommandKind.Remove == removes)
            count++;
        if (world.ArchetypeOf(entity) is not { } target)
            return count; // it has died meanwhile
        foreach (Command command in commands[..count])
        {
            if (command.Kind is CommandKind.Add or CommandKind.Put)
                target = target.With(command.Type, world.Archetypes);
            else if (removes)
                target = target.Without(command.Type, world.Archetypes);
        }
        world.Move(entity, target);
        foreach (Command command in commands[..count])
            Write(job, command);
        return count;
    }

    void Write(Job job, in Command command)
    {
        if (command.Kind is not (CommandKind.Put or CommandKind.Set or CommandKind.Append))
            return;
        Lane lane = command.Kind == CommandKind.Append ? job.Elements(command.Type) : job.Values(command.Type);
        if (world.Find(command.Entity, lane.Target, out int row) is { } column)
        {
            lane.Write(command.Slot, column, row);
            column.Version = world.PassNumber;
        }
    }
}
