Console.WriteLine("Vornhald");
