using Quorvane.Zandrove.App;

return await CommandLine.RunAsync(args);
