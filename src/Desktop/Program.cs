Console.WriteLine("Fernhallow");
