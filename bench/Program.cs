if (args is ["pictures", string folder, string file])
    ContactSheet.Save(folder, file);
